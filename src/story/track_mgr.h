// Story flows and missions, as far as rooms and fights ask for them.
#pragma once

#include <memory>

#include "data/story/flow_data.h"
#include "story/game_facade.h"

namespace QV {

class TrackMgr : public SubMgr {
 public:
  int GetNewFlowId();
  void AddTempFlow(const std::shared_ptr<Task>& task);     // begins; lives as long as the room
  void CreateTempFlow(const std::shared_ptr<Task>& task);  // only known, until another one leads to it
  void GiveUpTempFlow();
  void GiveUpLifeFlow(EPlayerEvtLifeRange lifeRange);
  void CheckMission(EMissionCondition condition, const Value::List& data);
  bool CheckFlow();
  bool CheckNowTask(int missionId);     // under way
  static std::string MainMissionTip();  // the current main mission in a few words; empty when there is none
};

}  // namespace QV
