// The state of the game being played. Everybody reads and changes his part of it in here; a save is a copy.
#pragma once

#include <memory>

#include "data/save/game_save.h"
#include "data/story/flow_data.h"
#include "engine/facade/facade.h"
#include "framework/names.h"

namespace QV {

class SceneProxy : public Proxy {
 public:
  static constexpr const char* NAME = "SceneProxy";
  SceneProxy();
  static SceneProxy* Get();  // the one that the application registered, or null

  std::shared_ptr<SaveData> saveData;  // null until the first save is installed
  std::shared_ptr<FlowData> flowData = std::make_shared<FlowData>();  // the story that goes with it

  // Goes on from a copy of the save, and reads the data files that go with it.
  void SetSaveData(const std::shared_ptr<SaveData>& save);
  // The game as it stands now; null while there is no map to return to.
  std::shared_ptr<SaveData> CopySave();

  EChapter CurrentChapter() const;  // the first before there is a save

  // --- Day and night. They change when a room begins, once enough time was played in between.
  ETimePeriod CurrentTimePeriod() const;
  void SetTimePeriod(ETimePeriod period);
  void StopTimePeriod();  // it stays day, or night
  void ContinueTimePeriod();
  void AddTimePeriod(float seconds);
  bool IsTimePeriodChangable() const;
  bool CheckTimePeriod();             // true: it changed
  std::string GetTimePeriod() const;  // how long it has been so: "7分30秒"

  // --- Rooms, and who is in them
  int GetRoomArriveTime(EGameMap mapId) const;
  void AddRoomArriveTime(EGameMap mapId);
  bool NeverEnterRoom(EGameMap mapId) const;
  std::vector<std::shared_ptr<NpcPosition>> GetAllNpcPos(EGameMap mapId) const;

  void CheckAndOpenGuide(EGameGuide guide);     // a lesson, once
  void CheckAndOpenCharacter(int characterId);  // unless that was done before
};

}  // namespace QV
