// Makes the way from room to room out of one event script: it loads the room that a door leads to, and puts the hero and
// his party before the door on the other side.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "data/story/event_data.h"
#include "data/world/map_data.h"
#include "engine/core/patch.h"

namespace QV {

// What a way may sound like, by the room and the state that it is in.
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
  // The script of that name for a task that waited for this; null when there is none.
  static std::shared_ptr<EventData> Load(const std::string& movie, const PlayerEvent* evt);

  // The file that it is made of: rides and jumps are transfers, too.
  static std::string SourceOf(const std::string& movie);

  // Adapts the script of transfers to the way that was taken; any other name leaves it as it is. Null for an elevator
  // that leads nowhere.
  static std::shared_ptr<EventData> Conver(const std::string& moviePath,
                                           const std::shared_ptr<EventData>& source, EGameMap evtMap,
                                           int characterId);
  static void TransformDoorEvent(const MapDoor& targetDoor, EventData& source);
  // The scripts of a ride between two floors, which have higher numbers below; empty for an unknown floor.
  static std::string ElevatorDeparture(std::uint32_t from, std::uint32_t to);
  static std::string ElevatorArrival(std::uint32_t from, std::uint32_t to);
  static void EnterDoorMovie(const std::string& newMoviePath);  // plays it after the task that is finishing

  // --- For scripts, which may add sounds. The game has none.
  static engine::Dictionary<SoundEffectKey, SoundEffect> soundEffectDic;
  static bool Isinit;
  static void Init();  // before the first way and the first question
  static const SoundEffect* ConverSoundEffect(EGameMap eGameMap, EMapMotion eMapMotion);  // or null
};

}  // namespace QV
