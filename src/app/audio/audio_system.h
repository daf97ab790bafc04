// Plays all sounds of the game. A sound is a row of the audio table with its file and default volume. The kind of sound
// decides how it is played, and which of the player's volume settings applies to it.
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

// Ended, fading in, steady, fading out.
NAMED_ENUM(AudioStatus, Invalid = 0, In, Normal, Out)

// A sound that is playing.
struct AudioInfo : Record {
  explicit AudioInfo(std::uint32_t audioId = 0, AudioSource* source = nullptr, float originVolume = 0);

  std::uint32_t audioId;  // 0 when it was played by its file
  Ref<AudioSource> source;
  AudioStatus status = AudioStatus::Invalid;
  float targetVolume = 0;                // where fading in ends
  float originVolume;                    // without the player's volume setting
  float rateIn = 0.05f, rateOut = 0.1f;  // change of volume per second
  bool isInWorld = false;                // muted while the game is paused
  bool isPaused = false;                 // paused music
  RECORD(AudioInfo, audioId, source, status, targetVolume, originVolume, rateIn, rateOut)

  void FadeIn(float toOriginVolume);
  void update(float seconds);
};

class AudioSystem : public SingletonNewFirst<AudioSystem>, public IGameSubSystem {
 public:
  using List = std::vector<std::shared_ptr<AudioInfo>>;

  // --- Any sound. Null when there is no such row or file.
  // Music fades in; a voice ends with its clip. An effect is repeated for `duration` seconds; 0 plays it once, -1 keeps
  // it until it is stopped. Sources of other kinds belong to the caller.
  AudioSource* PlayClip(std::uint32_t audioId, const std::string& clipName, float volume, bool loop,
                        EAudioType audioType, float duration);
  AudioSource* PlayClipByVolumePercent(std::uint32_t audioId, float volumePercent, bool loop,
                                       EAudioType audioType, float duration);
  AudioSource* PlayClipByVolumeOffset(std::uint32_t audioId, float volumeOffset, bool loop,
                                      EAudioType audioType, float duration);

  // --- Music
  // Changes to that music, or fades to the new volume when it is playing already.
  void UpdateBgm(std::uint32_t bgmId, float volumeOffset);
  // Plays it in addition to the current music.
  void PlayBgm(std::uint32_t audioId, float originVolume, float timeRateIn);
  void StopBgm(const std::string& clipName);
  void StopAllBgm();
  void PauseAllBgm();  // only the music that is playing now
  void ResumeAllBgm();
  void SilenceBgm(bool silence);               // for stopped time, which has a sound of its own
  std::shared_ptr<AudioInfo> GetCurrentBgm();  // may be null

  // --- Effects, voices, everything
  void SilenceAllEffect(bool silence);           // mutes the sounds of the world during a pause; they play on
  void PlayScreenEffect(std::uint32_t audioId);  // never muted
  void StopAllEffect();
  void StopAllDialog();
  void StopAllAudio();       // except voices
  void ClearAudio();         // forgets all sounds without stopping them
  bool CheckAuidoDestroy();  // true when no voice is playing

  // Called after the player has changed a volume.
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
  // 0 for sounds of the world while they are muted, otherwise 1.
  float PauseFactor(const AudioInfo& info) const;

  Music bgmDic;
  List effectList, dialogList;
  std::uint32_t currentBgmId = 0;
  bool bgmIsSilent = false, worldIsSilent = false;
  std::shared_ptr<Timer> nextBgm;  // starts the next music
};

// Plays an effect once, at its default volume.
void PlayEffect(std::uint32_t audioId);
void PlayNotTwice(std::uint32_t audioId);  // ignores repetitions within 0.1 seconds

// Marks a voice. Its end clears QVConfig::IsInReadingDialog.
class DestroyAudio : public Component {
 public:
  RECORD(DestroyAudio)
  void OnDestroy() override;
};

}  // namespace QV
