#include "story/flow/track_mgr.h"

#include "data/config/qv_config.h"
#include "engine/core/log.h"
#include "framework/helper/ld_utils.h"
#include "story/flow/track_flow.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

ERunningMode QVConfig::runningMode = ERunningMode::None;
bool QVConfig::isNewGame = false, QVConfig::leavingClick = false;
std::string QVConfig::flowFileName = "flow", QVConfig::missionFileName = "mission";
int QVConfig::doorTo = 0;
const ElevatorTable *QVConfig::elevatorFrom = nullptr, *QVConfig::elevatorTo = nullptr;
std::vector<int> QVConfig::trackLogList;
static const PerRun perRun(QVConfig::runningMode, QVConfig::isNewGame, QVConfig::leavingClick,
                           QVConfig::flowFileName, QVConfig::missionFileName, QVConfig::doorTo,
                           QVConfig::elevatorFrom, QVConfig::elevatorTo, QVConfig::trackLogList);

TrackMgr::TrackMgr() : trackFlow(std::make_unique<TrackFlow>()) { PATCHABLE_NEW(TrackMgr); }
TrackMgr::~TrackMgr() = default;

// --- The scene begins

void TrackMgr::OnStart() {
  PATCHABLE(TrackMgr::OnStart);
  if (QVConfig::runningMode == ERunningMode::测试演出 || !sceneProxy || !sceneProxy->saveData) return;
  if (std::exchange(QVConfig::isNewGame, false) || !sceneProxy->saveData->originMapData)
    LoadNewGame();
  else
    Restore();
}

void TrackMgr::OnUpdate() {
  PATCHABLE(TrackMgr::OnUpdate);
  trackFlow->CheckNextTask();
}

void TrackMgr::LoadNewGame() {
  PATCHABLE(TrackMgr::LoadNewGame);
  sceneProxy->flowData = ImportFlow(QVConfig::flowFileName);
  sceneProxy->flowData->Concat(*ImportFlow("flowGlobal"));
  trackFlow->LoadTaskDic(*ImportFlow("flowCommon"));
  trackFlow->LoadTaskDic(*sceneProxy->flowData);
  for (const auto& task : trackFlow->LoadFlow(*sceneProxy->flowData)) trackFlow->Accept(task);
  NotBuilt("TrackMission::LoadMission");
}

void TrackMgr::Restore() {
  PATCHABLE(TrackMgr::Restore);
  trackFlow->LoadTaskDic(*ImportFlow("flowCommon"));
  trackFlow->LoadTaskDic(*sceneProxy->flowData);
  trackFlow->UpdateFlow(*sceneProxy->saveData);
  for (const int id :
       std::vector(sceneProxy->saveData->taskIdSet.begin(), sceneProxy->saveData->taskIdSet.end()))
    trackFlow->Accept(id);
  NotBuilt("TrackMission::UpdateMission");
  GameFacade::GetMapMgr()->RestoreMap(sceneProxy->saveData->originMapData);
}

// --- Tasks

int TrackMgr::GetNewFlowId() {
  PATCHABLE(TrackMgr::GetNewFlowId);
  return ++trackFlow->newTaskId;
}

void TrackMgr::CreateTempFlow(const std::shared_ptr<Task>& task) {
  PATCHABLE(TrackMgr::CreateTempFlow, task);
  trackFlow->taskDic[task->tid] = task;
}

void TrackMgr::AddTempFlow(const std::shared_ptr<Task>& task) {
  PATCHABLE(TrackMgr::AddTempFlow, task);
  CreateTempFlow(task);
  trackFlow->taskNextList.push_back(task->tid);
}

void TrackMgr::AddNextTempFlow(const std::shared_ptr<Task>& task) {
  PATCHABLE(TrackMgr::AddNextTempFlow, task);
  CreateTempFlow(task);
  if (trackFlow->currentTask) trackFlow->currentTask->next.push_back(task->tid);
}

void TrackMgr::GiveUpTempFlow() {
  PATCHABLE(TrackMgr::GiveUpTempFlow);
  trackFlow->RemoveTempTask();
}

void TrackMgr::GiveUpLifeFlow(EPlayerEvtLifeRange lifeRange) {
  PATCHABLE(TrackMgr::GiveUpLifeFlow, lifeRange);
  trackFlow->RemoveLifeTask(lifeRange);
}

bool TrackMgr::CheckFlow() {
  PATCHABLE(TrackMgr::CheckFlow);
  return trackFlow->CheckMonitorTask();
}

// --- Missions

void TrackMgr::CheckMission(EMissionCondition condition, const Value::List& data) {
  PATCHABLE(TrackMgr::CheckMission, condition, data);
  NotBuilt("TrackMission::CheckAllMissionTrigger");
}

bool TrackMgr::CheckNowTask(int missionId) {
  PATCHABLE(TrackMgr::CheckNowTask, missionId);
  NotBuilt("TrackMission::CheckNowTask");
  return false;
}

std::string TrackMgr::MainMissionTip() {
  PATCHABLE_STATIC(TrackMgr::MainMissionTip);
  NotBuilt("TrackMission::nowMainMission");
  return {};
}

// --- Files

std::shared_ptr<FlowData> TrackMgr::ImportFlow(const std::string& fileName) {
  PATCHABLE_STATIC(TrackMgr::ImportFlow, fileName);
  return ImportOr("Data/Tasks/" + fileName + ".gtsk", std::make_shared<FlowData>());
}

std::shared_ptr<EventData> TrackMgr::ImportEvent(const std::string& path) {
  PATCHABLE_STATIC(TrackMgr::ImportEvent, path);
  Log("读取演出文件：" + path);
  return ImportOr<EventData>("Data/Movies/" + path + ".gmov", nullptr);
}

}  // namespace QV
