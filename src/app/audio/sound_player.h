// A simple player for the files below "Sound/", independent of AudioSystem. Sounds overlap, but in a named channel a
// new sound ends the previous one. Nothing plays while the player's sound switch is off.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/audio/audio_source.h"
#include "engine/core/event.h"
#include "framework/names.h"

namespace QV {

NAMED_ENUM(SoundEnum, Max = 0)

class SoundPlayer : public Component {
 public:
  RECORD(SoundPlayer)

  static SoundPlayer* getInstance();  // the newest one, or null

  void OnCreate() override;
  void OnDestroy() override;

  void setAssetBundleSound(const std::vector<std::shared_ptr<AudioClip>>& clips);
  void playAssetBundleSound(int soundEnum);  // plays one of those clips

  // These return false when the sound does not play.
  bool playNoCacheSound(const std::shared_ptr<AudioClip>& clip);
  bool playNoCacheSound(const std::string& soundPath);
  bool playInChannel(const std::string& soundPath, const std::string& channel);

  void unloadChannel(const std::string& channel);
  void unloadAllChnnel();
  void unload();  // releases the cached sounds when there are more than 10

 private:
  using Clips = std::map<std::string, std::shared_ptr<AudioClip>>;  // by path
  struct ChnnelInfo {
    Ref<AudioSource> _as;
    Clips _clips;
  };
  static std::shared_ptr<AudioClip> Load(Clips& clips, const std::string& soundPath);

  std::vector<Ref<AudioSource>> _audioSources;
  Clips _soundClips;
  std::map<std::string, ChnnelInfo> _channelAudioSouces;
  std::vector<std::shared_ptr<AudioClip>> _audioClips;
  Token sceneLoaded_;
};

}  // namespace QV
