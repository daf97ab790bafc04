// Adapts one event script to every transfer between rooms: it loads the room behind the door or elevator that was used,
// and places the hero and his party there.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "data/story/event_data.h"
#include "data/world/map_data.h"

namespace QV {

// Selects the sound of a transfer: by the room and its state.
struct SoundEffectKey {
  EGameMap eGameMap = {};
  EMapMotion eMapMotion = {};
  RECORD(SoundEffectKey, eGameMap, eMapMotion)
  bool operator==(const SoundEffectKey&) const = default;
};
struct SoundEffect {
  std::uint32_t audioId = 0;
  float volumePercent = 0;
  RECORD(SoundEffect, audioId, volumePercent)
};

}  // namespace QV

template <>
struct std::hash<QV::SoundEffectKey> {
  std::size_t operator()(const QV::SoundEffectKey& key) const {
    return static_cast<std::size_t>(key.eGameMap) + static_cast<std::size_t>(key.eMapMotion);
  }
};

namespace QV {

class MovieConverter {
 public:
  // Loads the script of that name, adapted to the player event that started it; null when there is none.
  static std::shared_ptr<EventData> Load(const std::string& movie, const PlayerEvent* evt);

  // Returns the file behind a script's name: jumps and elevator rides use the script of transfers.
  static std::string SourceOf(const std::string& movie);

  // Adapts the script of transfers to the door or elevator used; any other script is returned unchanged. Returns null
  // for an elevator that leads nowhere.
  static std::shared_ptr<EventData> Conver(const std::string& moviePath,
                                           const std::shared_ptr<EventData>& source, EGameMap evtMap,
                                           int characterId);
  static void TransformDoorEvent(const MapDoor& targetDoor, EventData& source);
  // Scripts of a ride between two floors; empty for an unknown floor. Lower floors have higher numbers.
  static std::string ElevatorDeparture(std::uint32_t from, std::uint32_t to);
  static std::string ElevatorArrival(std::uint32_t from, std::uint32_t to);
  static void EnterDoorMovie(const std::string& newMoviePath);  // plays it after the task that is finishing

  // --- For scripts, which may add sounds. The game has none.
  static engine::Dictionary<SoundEffectKey, SoundEffect> soundEffectDic;
  static bool Isinit;
  static void Init();  // called before the first transfer and the first lookup
  static const SoundEffect* ConverSoundEffect(EGameMap eGameMap, EMapMotion eMapMotion);  // or null
};

}  // namespace QV
