// Every sound of the game. A sound is a row of the audio table, which gives its file and its usual volume; what
// kind of sound it is decides what becomes of it. The player's own volume for that kind always counts too.
//
//   PlayEffect(302);
//
// Sounds are played by objects below the scene object "Audio", music by those below its child "bgm".
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/enums/names.h"
#include "engine/audio/audio_source.h"
#include "framework/singleton.h"
#include "framework/sub_system.h"
#include "framework/timer_service.h"

namespace QV {

// Over, getting louder, steady, getting quieter.
NAMED_ENUM(AudioStatus, Invalid = 0, In, Normal, Out)

// A sound that is playing.
struct AudioInfo : Record {
  explicit AudioInfo(std::uint32_t audioId = 0, AudioSource* source = nullptr, float originVolume = 0);

  std::uint32_t audioId;  // 0 when it was played by its file
  Ref<AudioSource> source;
  AudioStatus status = AudioStatus::Invalid;
  float targetVolume = 0;                // where getting louder ends
  float originVolume;                    // without the player's own volume
  float rateIn = 0.05f, rateOut = 0.1f;  // volume a second
  bool ofWorld = false;                  // silent while the game stands
  bool waits = false;                    // music that was paused
  RECORD(AudioInfo, audioId, source, status, targetVolume, originVolume, rateIn, rateOut)

  void FadeIn(float toOriginVolume);
  void update(float seconds);
};

class AudioSystem : public SingletonNewFirst<AudioSystem>, public IGameSubSystem {
 public:
  using List = std::vector<std::shared_ptr<AudioInfo>>;

  // --- Any sound. Null when there is no such row or file.
  // Music gets louder slowly; a voice ends with its clip. An effect is repeated for the duration; 0 plays it
  // once, -1 lets it live until it is stopped. All others belong to the caller.
  AudioSource* PlayClip(std::uint32_t audioId, const std::string& clipName, float volume, bool loop,
                        EAudioType audioType, float duration);
  AudioSource* PlayClipByVolumePercent(std::uint32_t audioId, float volumePercent, bool loop,
                                       EAudioType audioType, float duration);
  AudioSource* PlayClipByVolumeOffset(std::uint32_t audioId, float volumeOffset, bool loop,
                                      EAudioType audioType, float duration);

  // --- Music
  // Goes over to that music or, while it is playing, to that volume.
  void UpdateBgm(std::uint32_t bgmId, float volumeOffset);
  void PlayBgm(std::uint32_t audioId, float originVolume, float timeRateIn);  // beside what is playing
  void StopBgm(const std::string& clipName);
  void StopAllBgm();
  void PauseAllBgm();  // that is there now
  void ResumeAllBgm();
  void SilenceBgm(bool silence);               // stopped time has a sound of its own
  std::shared_ptr<AudioInfo> GetCurrentBgm();  // may be null

  // --- Effects, voices, everything
  void SilenceAllEffect(bool silence);  // those of the world, while the game stands: they go on unheard
  void PlayScreenEffect(std::uint32_t audioId);  // always heard
  void StopAllEffect();
  void StopAllDialog();
  void StopAllAudio();       // except voices
  void ClearAudio();         // forgets what is playing, and stops nothing
  bool CheckAuidoDestroy();  // no voice is heard

  // After the player changed a volume.
  void UpdateBgmVolum();
  void UpdateEffectVolum();
  void UpdateDialogVolum();
  void UpdateVolum(float volumeOffset, const List& list);

  // --- Files
  std::string GetClipName(std::uint32_t audioId);  // empty without a row
  float GetDefaultVolumn(std::uint32_t audioId);   // -1 without a row
  float GetClipTime(const std::string& clipName);  // seconds; -1 without a file
  Object* GetAuidoParent();                        // may be null

  void init() override;
  void update(float deltaTime) override;

 private:
  using Music = Dictionary<std::string, std::shared_ptr<AudioInfo>>;  // by the clip's name
  Music* PlayingBgm();
  float HeardShare(const AudioInfo& info) const;  // 0 for the world while it is silent

  Music bgmDic;
  List effectList, dialogList;
  std::uint32_t currentBgmId = 0;
  bool bgmIsSilent = false, worldIsSilent = false;
  std::shared_ptr<Timer> nextBgm;  // starts the music that is to follow
};

// An effect, once, as loud as its row says.
void PlayEffect(std::uint32_t audioId);
void PlayNotTwice(std::uint32_t audioId);  // several at once are heard as one

// Marks a voice. When it ends, so does the reading of its line.
class DestroyAudio : public Component {
 public:
  RECORD(DestroyAudio)
  void OnDestroy() override;
};

}  // namespace QV
