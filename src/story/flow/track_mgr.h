// Manages the story of the game's scene: tasks and missions. A new game starts with the first flows, a loaded one where
// it was saved.
//
//   GameFacade::GetTrackMgr()->CheckFlow();   // something changed that tasks may wait for
//   GameFacade::GetTrackMgr()->CheckMission(EMissionCondition::进入地图, {map});   // or missions
#pragma once

#include <memory>
#include <string>

#include "data/story/event_data.h"
#include "data/story/flow_data.h"
#include "data/story/mission_data.h"
#include "story/host/game_facade.h"

namespace QV {

class TrackFlow;
class TrackMission;

class TrackMgr : public SubMgr {
 public:
  TrackMgr();
  ~TrackMgr() override;
  const std::unique_ptr<TrackFlow> trackFlow;
  const std::unique_ptr<TrackMission> trackMission;

  void LoadNewChapter();  // loads the save's chapter and ends what is left of earlier ones

  // --- Tasks that the game itself makes, for doors and the like. They live as long as the room.
  int GetNewFlowId();
  void AddTempFlow(const std::shared_ptr<Task>& task);      // begins with the next frame
  void CreateTempFlow(const std::shared_ptr<Task>& task);   // only registered, until another task leads to it
  void AddNextTempFlow(const std::shared_ptr<Task>& task);  // follows the task that is finishing
  void GiveUpTempFlow();

  void GiveUpLifeFlow(EPlayerEvtLifeRange lifeRange);
  bool CheckFlow();  // completes tasks whose conditions hold now; true when there was one

  // --- Missions
  void CheckMission(EMissionCondition condition, const Value::List& data = {});  // reports an event
  static std::string MainMissionTip();  // the current main mission in a few words; empty when there is none

  // --- Files of the story. An unreadable file is logged and gives an empty result. An empty name means the chapter's
  // own file.
  static std::shared_ptr<FlowData> ImportFlow(const std::string& fileName);
  static std::vector<std::shared_ptr<TaskConfig>> ImportCommonFlow();  // tasks that others may lead to
  static std::shared_ptr<MissionData> ImportMission(const std::string& fileName);
  static std::shared_ptr<EventData> ImportEvent(const std::string& path);  // null when it cannot be read
  static void ExportEvent(const std::shared_ptr<EventData>& movieData, const std::string& exportName);

  void OnStart() override;
  void OnUpdate() override;
  void OnFixedUpdate() override;

 private:
  void InitData();
  void LoadNewGame();
  void Restore();
  void BeginFlows(const FlowData& flows);

  float timeCount = 0;
  std::shared_ptr<MissionData> firstMissionNeedLoad;  // loaded as soon as the player sees a room; else null
};

}  // namespace QV
