// The story of the game's scene. When the scene begins, a new game starts with the first flows, and any other one where
// it was saved.
//
//   GameFacade::GetTrackMgr()->CheckFlow();   // something changed that tasks may wait for
#pragma once

#include <memory>
#include <string>

#include "data/story/event_data.h"
#include "data/story/flow_data.h"
#include "story/host/game_facade.h"

namespace QV {

class TrackFlow;

class TrackMgr : public SubMgr {
 public:
  TrackMgr();
  ~TrackMgr() override;
  const std::unique_ptr<TrackFlow> trackFlow;

  // --- Tasks that the game itself makes, for doors and the like. They live as long as the room.
  int GetNewFlowId();
  void AddTempFlow(const std::shared_ptr<Task>& task);      // begins with the next frame
  void CreateTempFlow(const std::shared_ptr<Task>& task);   // only known, until another one leads to it
  void AddNextTempFlow(const std::shared_ptr<Task>& task);  // follows the one that is finishing
  void GiveUpTempFlow();

  void GiveUpLifeFlow(EPlayerEvtLifeRange lifeRange);
  bool CheckFlow();  // true: a task that waited for something is complete

  // --- Missions
  void CheckMission(EMissionCondition condition, const Value::List& data);
  bool CheckNowTask(int missionId);     // under way
  static std::string MainMissionTip();  // the current main mission in a few words; empty when there is none

  // --- Files of the story
  static std::shared_ptr<FlowData> ImportFlow(const std::string& fileName);  // empty when it cannot be read
  static std::shared_ptr<EventData> ImportEvent(const std::string& path);    // null when it cannot be read

  void OnStart() override;
  void OnUpdate() override;

 private:
  void LoadNewGame();
  void Restore();
};

}  // namespace QV
