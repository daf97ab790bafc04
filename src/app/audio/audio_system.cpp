#include "app/audio/audio_system.h"

#include "app/resources/resource_mgr.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/save/save_service.h"
#include "data/tables/config_data.h"
#include "data/tables/world.h"

namespace QV {

namespace {

constexpr const char* kParent = "Audio";
constexpr const char* kBgmParent = "bgm";
constexpr float kFadeSeconds = 1.5f;  // seconds from one music to the next
constexpr double kRepetitionSeconds = 0.1;

const SettingData& Settings() { return *SaveService::Instance()->settingData; }

const AudioTable* Row(std::uint32_t audioId) { return ConfigDataManager::GetDataById<AudioTable>(audioId); }

std::shared_ptr<AudioClip> LoadClip(const std::string& clipName) {
  return ResourceMgr::Load<AudioClip>("Audio\\" + clipName);
}

AudioSource* AddSource(const std::string& name, Object* parent, std::shared_ptr<AudioClip> clip, bool loop) {
  auto* source = NewObject(name, parent)->Add<AudioSource>();
  source->clip = std::move(clip);
  source->loop = loop;
  return source;
}

AudioSource* Start(AudioSource* source, float volume) {
  source->volume = volume;
  source->Play();
  return source;
}

AudioInfo& Keep(AudioSystem::List& list, std::uint32_t audioId, AudioSource* source, float originVolume) {
  std::erase_if(list, [](const auto& info) { return !info->source; });
  return *list.emplace_back(std::make_shared<AudioInfo>(audioId, source, originVolume));
}

void Stop(const AudioSystem::List& list) {
  for (const auto& info : list)
    if (info->source) Destroy(&info->source->object());
}

}  // namespace

// --- A sound that is playing

AudioInfo::AudioInfo(std::uint32_t audioId, AudioSource* source, float originVolume)
    : audioId(audioId), source(source), originVolume(originVolume) {}

void AudioInfo::FadeIn(float toOriginVolume) {
  originVolume = toOriginVolume;
  targetVolume = Settings().volumeBgm * originVolume;
  status = AudioStatus::In;
}

void AudioInfo::update(float seconds) {
  if (!source) return;
  if (status == AudioStatus::In) {
    const float louder = source->volume + rateIn * seconds;  // fading in never lowers the volume
    if (louder > targetVolume)
      status = AudioStatus::Normal;
    else
      source->volume = louder;
  } else if (status == AudioStatus::Out) {
    source->volume = std::max(source->volume - rateOut * seconds, 0.0f);
    if (source->volume > 0) return;
    source->Stop();
    status = AudioStatus::Invalid;
  }
}

// --- Any sound

AudioSource* AudioSystem::PlayClip(std::uint32_t audioId, const std::string& clipName, float volume,
                                   bool loop, EAudioType audioType, float duration) {
  const auto clip = LoadClip(clipName);
  if (!clip) return nullptr;
  Log("播放音频：" + clipName);
  Object* parent = GetAuidoParent();

  if (audioType == EAudioType::背景音) {
    auto& info = (*PlayingBgm())[clipName];
    if (!info) {
      Object* bgm = parent ? parent->Find(kBgmParent) : nullptr;
      info = std::make_shared<AudioInfo>(audioId, AddSource(std::to_string(audioId), bgm, clip, loop));
    }
    info->FadeIn(volume);
    info->isPaused = false;
    return Start(info->source.get(), 0);
  }

  AudioSource* source = AddSource(clipName, parent, clip, loop);
  World& world = World::Get();
  if (audioType == EAudioType::配音) {
    source->object().Add<DestroyAudio>();
    world.Destroy(&source->object(), clip->length() * Settings().playSpeed);
    Keep(dialogList, audioId, source, volume);
    volume *= Settings().volumeDialog;
  } else if (audioType == EAudioType::音效) {
    if (duration > 0) source->loop = true;
    if (duration >= 0) world.Destroy(&source->object(), duration > 0 ? duration : clip->length());
    AudioInfo& info = Keep(effectList, audioId, source, volume);
    info.isInWorld = !worldIsSilent || duration != 0;  // otherwise it belongs to a menu
    volume *= Settings().volumeEffect * PauseFactor(info);
  }
  return Start(source, volume);
}

AudioSource* AudioSystem::PlayClipByVolumePercent(std::uint32_t audioId, float volumePercent, bool loop,
                                                  EAudioType audioType, float duration) {
  const AudioTable* row = Row(audioId);
  if (!row) return nullptr;
  return PlayClip(audioId, GetClipName(audioId), row->defaultVolume * volumePercent, loop, audioType,
                  duration);
}

AudioSource* AudioSystem::PlayClipByVolumeOffset(std::uint32_t audioId, float volumeOffset, bool loop,
                                                 EAudioType audioType, float duration) {
  const AudioTable* row = Row(audioId);
  if (!row) return nullptr;
  return PlayClip(audioId, GetClipName(audioId), row->defaultVolume + volumeOffset, loop, audioType,
                  duration);
}

// --- Music

void AudioSystem::UpdateBgm(std::uint32_t bgmId, float volumeOffset) {
  const float originVolume = GetDefaultVolumn(bgmId) + volumeOffset;
  const bool isSilent = PlayingBgm()->empty();  // asked first: it resets currentBgmId when that has ended
  if (currentBgmId == bgmId) {
    const auto info = GetCurrentBgm();
    if (!info) return;
    info->FadeIn(originVolume);
    info->rateIn = info->targetVolume / kFadeSeconds;
  } else if (isSilent) {
    PlayBgm(bgmId, originVolume, kFadeSeconds);
  } else {
    StopAllBgm();
    nextBgm = TimerService::Instance()->RunDeday(kFadeSeconds / 2, [bgmId, originVolume] {
      if (haveInstance()) Get()->PlayBgm(bgmId, originVolume, kFadeSeconds);
    });
  }
}

void AudioSystem::PlayBgm(std::uint32_t audioId, float originVolume, float timeRateIn) {
  TimerService::Instance()->RemoveTimer(nextBgm);
  const Object* sounds = GetAuidoParent();
  Object* parent = sounds ? sounds->Find(kBgmParent) : nullptr;
  const std::string clipName = GetClipName(audioId), name = std::to_string(audioId);
  if (!parent || clipName.empty()) return;
  const Object* used = parent->Child(name);
  AudioSource* source = used ? used->Get<AudioSource>() : nullptr;
  if (!source) {
    auto clip = LoadClip(clipName);
    if (!clip) return;
    source = AddSource(name, parent, std::move(clip), true);
  }
  Log("播放Bgm：" + clipName);

  auto& info = (*PlayingBgm())[clipName];  // an old entry that is fading out would stop the new one
  if (info && info->source != source) info->source->Stop();
  info = std::make_shared<AudioInfo>(audioId, source);
  info->FadeIn(originVolume);
  info->rateIn = info->rateOut = info->targetVolume / timeRateIn;
  currentBgmId = audioId;
  Start(source, 0);
}

void AudioSystem::StopBgm(const std::string& clipName) {
  const auto* info = PlayingBgm()->find(clipName);
  if (info) {
    (*info)->status = AudioStatus::Out;
    if ((*info)->audioId == currentBgmId) currentBgmId = 0;
  }
}

void AudioSystem::StopAllBgm() {
  TimerService::Instance()->RemoveTimer(nextBgm);
  for (const auto& [clipName, info] : *PlayingBgm()) info->status = AudioStatus::Out;
  currentBgmId = 0;
}

void AudioSystem::PauseAllBgm() {
  for (const auto& [clipName, info] : *PlayingBgm()) info->isPaused = true;
}

void AudioSystem::ResumeAllBgm() {
  for (const auto& [clipName, info] : *PlayingBgm()) info->isPaused = false;
}

void AudioSystem::SilenceBgm(bool silence) { bgmIsSilent = silence; }

float AudioSystem::PauseFactor(const AudioInfo& info) const {
  return worldIsSilent && info.isInWorld ? 0.0f : 1.0f;
}

std::shared_ptr<AudioInfo> AudioSystem::GetCurrentBgm() {
  for (const auto& [clipName, info] : *PlayingBgm())
    if (info->audioId == currentBgmId) return info;
  return nullptr;
}

void AudioSystem::update(float deltaTime) {
  for (const auto& [clipName, info] : *PlayingBgm()) {
    bgmIsSilent || info->isPaused ? info->source->Pause() : info->source->Resume();
    info->update(deltaTime);
  }
}

// Returns the music without what has ended or was destroyed with its scene: that must start again when it is wanted.
AudioSystem::Music* AudioSystem::PlayingBgm() {
  std::vector<std::string> ended;
  for (const auto& [clipName, info] : bgmDic) {
    if (info->source && info->status != AudioStatus::Invalid) continue;
    if (info->audioId == currentBgmId) currentBgmId = 0;
    ended.push_back(clipName);
  }
  for (const std::string& clipName : ended) bgmDic.erase(clipName);
  return &bgmDic;
}

// --- Effects, voices, everything

void AudioSystem::SilenceAllEffect(bool silence) {
  worldIsSilent = silence;
  UpdateEffectVolum();
}

void AudioSystem::PlayScreenEffect(std::uint32_t audioId) {
  if (PlayClipByVolumePercent(audioId, 1, false, EAudioType::音效, 0)) effectList.back()->isInWorld = false;
}

void AudioSystem::StopAllEffect() { Stop(std::exchange(effectList, {})); }

void AudioSystem::StopAllDialog() { Stop(std::exchange(dialogList, {})); }

void AudioSystem::StopAllAudio() {
  StopAllBgm();
  StopAllEffect();
}

void AudioSystem::ClearAudio() {
  bgmDic.clear();
  effectList.clear();
  dialogList.clear();
}

bool AudioSystem::CheckAuidoDestroy() {
  const Object* parent = GetAuidoParent();
  return !parent || !parent->FirstInChildren<DestroyAudio>();
}

void AudioSystem::UpdateBgmVolum() {
  for (const auto& [clipName, info] : *PlayingBgm()) {
    const float before = std::exchange(info->targetVolume, Settings().volumeBgm * info->originVolume);
    info->source->volume = info->targetVolume;
    // Fading out takes as long as before. Music that was inaudible gets the usual time.
    info->rateOut =
        before > 0 ? info->rateOut * info->targetVolume / before : info->targetVolume / kFadeSeconds;
  }
}

void AudioSystem::UpdateEffectVolum() { UpdateVolum(Settings().volumeEffect, effectList); }

void AudioSystem::UpdateDialogVolum() { UpdateVolum(Settings().volumeDialog, dialogList); }

void AudioSystem::UpdateVolum(float volumeOffset, const List& list) {
  for (const auto& info : list)
    if (info->source) info->source->volume = info->originVolume * volumeOffset * PauseFactor(*info);
}

// --- Files

std::string AudioSystem::GetClipName(std::uint32_t audioId) {
  const AudioTable* row = Row(audioId);
  return row ? row->pathPrefix + "\\" + row->name + "." + row->fileType : "";
}

float AudioSystem::GetDefaultVolumn(std::uint32_t audioId) {
  const AudioTable* row = Row(audioId);
  return row ? row->defaultVolume : -1;
}

float AudioSystem::GetClipTime(const std::string& clipName) {
  const auto clip = LoadClip(clipName);
  return clip ? clip->length() : -1;
}

Object* AudioSystem::GetAuidoParent() { return World::Get().Find(kParent); }

// The parents survive scene changes, so that music plays on.
void AudioSystem::init() {
  TimerService::silenceEffects = [](bool silence) {
    if (haveInstance()) Get()->SilenceAllEffect(silence);
  };
  if (GetAuidoParent()) return;
  Object* parent = NewObject(kParent);
  parent->KeepAcrossScenes();
  NewObject(kBgmParent, parent);
}

void DestroyAudio::OnDestroy() { QVConfig::IsInReadingDialog = false; }

void PlayEffect(std::uint32_t audioId) {
  if (AudioSystem::haveInstance())
    AudioSystem::Get()->PlayClipByVolumePercent(audioId, 1, false, EAudioType::音效, 0);
}

void PlayNotTwice(std::uint32_t audioId) {
  static std::unordered_map<std::uint32_t, double> last;
  const double now = World::Get().GameTime();
  double& before = last.try_emplace(audioId, -1).first->second;
  if (now >= before && now - before <= kRepetitionSeconds) return;
  before = now;
  PlayEffect(audioId);
}

}  // namespace QV
