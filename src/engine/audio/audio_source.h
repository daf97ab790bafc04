// Plays a sound. It goes on while game time is paused; disabling the source stops it.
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

  // Starts from the beginning. Of several sources that start the same clip in one frame, only the first is
  // heard; looping sources always play.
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

// Opens the sound device, as soon as there is one. Until then, sounds play silently and advance with the frames.
void OpenDevice();
void Pause(bool paused);  // all sounds, while the program is in the background

// How often a clip of that name was started.
int TimesPlayed(std::string_view clip);

}  // namespace audio
}  // namespace engine
