#include "app/audio/sound_player.h"

#include "engine/assets/assets.h"
#include "engine/assets/template.h"
#include "engine/core/patch.h"
#include "engine/core/world.h"
#include "framework/helper/device.h"

namespace QV {
namespace {

constexpr std::size_t kMaxCachedClips = 10;
Ref<SoundPlayer> instance_;

}  // namespace

SoundPlayer* SoundPlayer::getInstance() { return instance_.get(); }

void SoundPlayer::OnCreate() {
  instance_ = this;
  if (auto* source = object().Get<AudioSource>()) _audioSources.push_back(source);
  sceneLoaded_ = SceneLoaded().Add([this](const std::string&) {
    unload();
    unloadAllChnnel();
  });
}

void SoundPlayer::OnDestroy() { sceneLoaded_.Remove(); }

void SoundPlayer::setAssetBundleSound(const std::vector<std::shared_ptr<AudioClip>>& clips) {
  _audioClips = clips;
}

void SoundPlayer::playAssetBundleSound(int soundEnum) {
  if (soundEnum >= 0 && soundEnum < static_cast<int>(_audioClips.size()))
    playNoCacheSound(_audioClips[static_cast<std::size_t>(soundEnum)]);
}

bool SoundPlayer::playNoCacheSound(const std::shared_ptr<AudioClip>& clip) {
  PATCHABLE_OVERLOAD(bool(SoundPlayer::*)(const std::shared_ptr<AudioClip>&), SoundPlayer::playNoCacheSound,
                     maybe(clip));
  if (!clip || !SystemConfig::soundSwich()) return false;
  std::erase_if(_audioSources, [](const Ref<AudioSource>& source) { return !source; });
  auto idle = std::find_if(_audioSources.begin(), _audioSources.end(),
                           [](const Ref<AudioSource>& source) { return !source->playing(); });
  if (idle == _audioSources.end()) idle = _audioSources.insert(idle, object().Add<AudioSource>());
  (*idle)->clip = clip;
  (*idle)->Play();
  return true;
}

bool SoundPlayer::playNoCacheSound(const std::string& soundPath) {
  unload();
  return playNoCacheSound(Load(_soundClips, soundPath));
}

bool SoundPlayer::playInChannel(const std::string& soundPath, const std::string& channel) {
  if (!SystemConfig::soundSwich()) return false;
  ChnnelInfo& info = _channelAudioSouces[channel];
  if (!info._as) info._as = object().Add<AudioSource>();
  info._as->clip = Load(info._clips, soundPath);
  if (!info._as->clip) return false;
  info._as->Play();
  return true;
}

std::shared_ptr<AudioClip> SoundPlayer::Load(Clips& clips, const std::string& soundPath) {
  if (const auto found = clips.find(soundPath); found != clips.end()) return found->second;
  auto clip = assets::Load<AudioClip>("Sound/" + soundPath);
  if (clip) clips[soundPath] = clip;
  return clip;
}

void SoundPlayer::unloadChannel(const std::string& channel) {
  const auto found = _channelAudioSouces.find(channel);
  if (found == _channelAudioSouces.end()) return;
  if (found->second._as) Destroy(found->second._as.get());
  _channelAudioSouces.erase(found);
}

void SoundPlayer::unloadAllChnnel() {
  while (!_channelAudioSouces.empty()) unloadChannel(std::string(_channelAudioSouces.begin()->first));
}

void SoundPlayer::unload() {
  if (_soundClips.size() <= kMaxCachedClips) return;
  std::erase_if(_audioSources, [](const Ref<AudioSource>& source) {
    if (source && source->playing()) return false;
    if (source) Destroy(source.get());
    return true;
  });
  _soundClips.clear();
}

}  // namespace QV
