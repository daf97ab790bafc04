/*
 * Answers questions about story flows and missions with neutral values: 0 for a flow id, false for
 * the checks and an empty text for the mission tip. The functions keep no state between them, so
 * no order of calls is needed. Each one passes through its patch macro first and then names itself
 * or the mission function concerned to NotBuilt.
 */
#include "story/track_mgr.h"

#include "engine/core/log.h"

namespace QV {

int TrackMgr::GetNewFlowId() {
  PATCHABLE(TrackMgr::GetNewFlowId);
  NotBuilt("TrackMgr::GetNewFlowId");
  return 0;
}

void TrackMgr::AddTempFlow(const std::shared_ptr<Task>& task) {
  PATCHABLE(TrackMgr::AddTempFlow, task);
  NotBuilt("TrackMgr::AddTempFlow");
}

void TrackMgr::CreateTempFlow(const std::shared_ptr<Task>& task) {
  PATCHABLE(TrackMgr::CreateTempFlow, task);
  NotBuilt("TrackMgr::CreateTempFlow");
}

void TrackMgr::GiveUpTempFlow() {
  PATCHABLE(TrackMgr::GiveUpTempFlow);
  NotBuilt("TrackMgr::GiveUpTempFlow");
}

void TrackMgr::GiveUpLifeFlow(EPlayerEvtLifeRange lifeRange) {
  PATCHABLE(TrackMgr::GiveUpLifeFlow, lifeRange);
  NotBuilt("TrackMgr::GiveUpLifeFlow");
}

void TrackMgr::CheckMission(EMissionCondition condition, const Value::List& data) {
  PATCHABLE(TrackMgr::CheckMission, condition, data);
  NotBuilt("TrackMgr::CheckMission");
}

bool TrackMgr::CheckFlow() {
  PATCHABLE(TrackMgr::CheckFlow);
  NotBuilt("TrackMgr::CheckFlow");
  return false;
}

bool TrackMgr::CheckNowTask(int missionId) {
  PATCHABLE(TrackMgr::CheckNowTask, missionId);
  NotBuilt("TrackMission::CheckNowTask");
  return false;
}

std::string TrackMgr::MainMissionTip() {
  // The function is static and has no object to pass on, hence the static form of the macro.
  PATCHABLE_STATIC(TrackMgr::MainMissionTip);
  NotBuilt("TrackMission::nowMainMission");
  return {};
}

}  // namespace QV
