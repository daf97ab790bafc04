// Plays a sound. Game time and its pauses do not matter to it; a source that is disabled falls silent.
#pragma once

#include <memory>
#include <string_view>

#include "engine/audio/audio_clip.h"
#include "engine/core/component.h"

namespace engine {

class AudioSource : public Component {
 public:
  std::shared_ptr<AudioClip> clip;
  float volume = 1;
  bool loop = false;
  bool playOnEnable = false;
  RECORD(AudioSource, clip, volume, loop, playOnEnable)

  AudioSource();
  ~AudioSource() override;

  // From the beginning. Of those that begin one clip in the same frame only the first plays, and all that loop.
  void Play();
  void Stop();
  void Pause();
  void Resume();
  bool playing() const;  // not while paused
  float time() const;    // seconds into the clip

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class Mixer;
  class Voice;
  std::unique_ptr<Voice> voice_;
};

namespace audio {

// Makes sounds audible. Without this, or without a sound device, they play unheard: as long as the frames
// last.
void OpenDevice();
void Pause(bool paused);  // everything that sounds, while the program is in the background

// How often a clip of that name was started.
int TimesPlayed(std::string_view clip);

}  // namespace audio
}  // namespace engine
