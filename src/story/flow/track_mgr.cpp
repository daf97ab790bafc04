#include "story/flow/track_mgr.h"

#include <algorithm>
#include <limits>

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/save/save_service.h"
#include "data/text/localization_service.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "framework/helper/record_files.h"
#include "story/flow/track_flow.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "ui/tips/tip_records.h"
#include "world/map_mgr.h"

namespace QV {

static constexpr float kMissionInterval = 0.5f;  // seconds

TrackMgr::TrackMgr()
    : trackFlow(std::make_unique<TrackFlow>()), trackMission(std::make_unique<TrackMission>(*this)) {}
TrackMgr::~TrackMgr() = default;

// --- The scene begins

void TrackMgr::OnStart() {
  if (QVConfig::runningMode == ERunningMode::测试演出 || !sceneProxy || !sceneProxy->saveData) return;
  if (std::exchange(QVConfig::isNewGame, false))
    LoadNewGame();
  else
    Restore();
}

void TrackMgr::OnUpdate() {
  trackFlow->CheckNextTask();
  trackFlow->CountDown(FrameTime());
}

void TrackMgr::OnFixedUpdate() {
  timeCount += kFixedStep;
  if (timeCount <= kMissionInterval) return;
  timeCount = 0;
  if (!firstMissionNeedLoad || !MapMgr::MapIsValid) return;
  LogWarning("延时加载第一个流程");
  trackMission->LoadMission(*std::exchange(firstMissionNeedLoad, nullptr));
  // Forces a save at the start of a chapter, and of the first game: the title has no menu until there is a save.
  if (sceneProxy->CurrentChapter() != EChapter::序章 || !SaveService::Instance()->CheckSaveFileExist())
    SaveService::saveTimeCount = std::numeric_limits<float>::max();
}

void TrackMgr::InitData() {
  trackFlow->Clear();
  for (const auto& config : ImportCommonFlow())
    for (const auto& task : config->tasks) trackFlow->taskDic[task->tid] = task;
  trackMission->Clear();
}

void TrackMgr::BeginFlows(const FlowData& flows) {
  trackFlow->LoadTaskDic(flows);
  for (const auto& task : trackFlow->LoadFlow(flows)) trackFlow->Accept(task);
}

void TrackMgr::LoadNewGame() {
  InitData();
  sceneProxy->missionData = ImportMission(QVConfig::missionFileName);
  sceneProxy->missionData->Concat(*ImportMission("missionGlobal"));
  sceneProxy->flowData = ImportFlow(QVConfig::flowFileName);
  sceneProxy->flowData->Concat(*ImportFlow("flowGlobal"));
  BeginFlows(*sceneProxy->flowData);
  firstMissionNeedLoad = sceneProxy->missionData;
}

void TrackMgr::Restore() {
  InitData();
  SaveData& save = *sceneProxy->saveData;
  trackFlow->LoadTaskDic(*sceneProxy->flowData);
  trackFlow->UpdateFlow(save);
  for (const int id : std::vector(save.taskIdSet.begin(), save.taskIdSet.end())) trackFlow->Accept(id);
  trackMission->UpdateMission(*sceneProxy->missionData);
  GameFacade::GetMapMgr()->RestoreMap(save.originMapData);
}

void TrackMgr::LoadNewChapter() {
  UIService::Instance()->CloseUI(UIName::UIDialog);
  const int chapter = static_cast<int>(sceneProxy->CurrentChapter());
  for (const auto& task : std::vector(trackFlow->tasks))
    if (task->tid < chapter * StoryRanges::flowGroupIdRang * StoryRanges::flowIdRang) trackFlow->GiveUp(task);

  std::vector<std::shared_ptr<MissionGroupConfig>> ended;
  for (const auto& mission : std::vector(trackMission->missions)) {
    if (mission->id >= chapter * StoryRanges::missionGroupIdRang * StoryRanges::missionIdRang) continue;
    const auto group = sceneProxy->missionData->GetGroup(mission->groupId);
    trackMission->RemoveMission(mission, group ? group->missionType : EMissionType::None);
    if (group && std::find(ended.begin(), ended.end(), group) == ended.end()) ended.push_back(group);
  }
  for (const auto& group : ended) trackMission->FinishMissionGroup(group);
  if (!ended.empty()) Notify(QVEventType::CV_MISSION_REFRESH);

  QVConfig::flowFileName = "flowChapter" + std::to_string(chapter);
  QVConfig::missionFileName = "missionChapter" + std::to_string(chapter);
  const auto flows = ImportFlow(QVConfig::flowFileName);
  firstMissionNeedLoad = ImportMission(QVConfig::missionFileName);
  sceneProxy->flowData->Concat(*flows);
  sceneProxy->missionData->Concat(*firstMissionNeedLoad);
  BeginFlows(*flows);
}

// --- Tasks

int TrackMgr::GetNewFlowId() { return ++trackFlow->newTaskId; }

void TrackMgr::CreateTempFlow(const std::shared_ptr<Task>& task) { trackFlow->taskDic[task->tid] = task; }

void TrackMgr::AddTempFlow(const std::shared_ptr<Task>& task) {
  CreateTempFlow(task);
  trackFlow->taskNextList.push_back(task->tid);
}

void TrackMgr::AddNextTempFlow(const std::shared_ptr<Task>& task) {
  CreateTempFlow(task);
  if (trackFlow->currentTask) trackFlow->currentTask->next.push_back(task->tid);
}

void TrackMgr::GiveUpTempFlow() { trackFlow->RemoveTempTask(); }

void TrackMgr::GiveUpLifeFlow(EPlayerEvtLifeRange lifeRange) { trackFlow->RemoveLifeTask(lifeRange); }

bool TrackMgr::CheckFlow() { return trackFlow->CheckMonitorTask(); }

// --- Missions

void TrackMgr::CheckMission(EMissionCondition condition, const Value::List& data) {
  if (QVConfig::runningMode == ERunningMode::测试演出) return;
  std::string report = "检查任务是否命中" + nameOf(condition);
  for (const Value& one : data) report += "/" + one.ToText();
  Log(report);
  trackMission->CheckAllMissionTrigger(condition, data);
}

std::string TrackMgr::MainMissionTip() {
  const TrackMgr* track = GameFacade::GetTrackMgr();
  const auto mission = track ? track->trackMission->nowMainMission : nullptr;
  return mission ? mission->tipSimple : "";
}

// --- Files

// Reads a file of the story. The player sees an error, too, because the story cannot go on without it.
template <class T>
static std::shared_ptr<T> ReadTasks(const std::string& fileName) {
  const std::string file = "Data/Tasks/" + fileName + ".gtsk";
  if (auto story = ImportOr<T>(file, nullptr)) return story;
  LogError("剧情文件读取失败：" + file);
  constexpr std::uint32_t kFailure = 160;
  UIService::Instance()->ShowFloatText(LocalizationService::Instance()->GetUIText(kFailure), kTipColor);
  return std::make_shared<T>();
}

std::shared_ptr<FlowData> TrackMgr::ImportFlow(const std::string& fileName) {
  const auto flows = ReadTasks<FlowData>(fileName.empty() ? QVConfig::flowFileName : fileName);
  for (auto& [id, config] : flows->task) {  // fills gaps, so that callers need not expect null
    if (!config) config = std::make_shared<TaskConfig>(id);
    std::erase(config->tasks, nullptr);
  }
  return flows;
}

std::vector<std::shared_ptr<TaskConfig>> TrackMgr::ImportCommonFlow() {
  const auto flows = ImportFlow("flowCommon");
  std::vector<std::shared_ptr<TaskConfig>> all;
  for (const auto& [id, config] : flows->task) all.push_back(config);
  return all;
}

std::shared_ptr<MissionData> TrackMgr::ImportMission(const std::string& fileName) {
  return ReadTasks<MissionData>(fileName.empty() ? QVConfig::missionFileName : fileName);
}

static std::string MovieFile(const std::string& name) {
  std::string file = "Data/Movies/" + name + ".gmov";
  for (std::size_t at; (at = file.find("//")) != std::string::npos;) file.erase(at, 1);
  return file;
}

std::shared_ptr<EventData> TrackMgr::ImportEvent(const std::string& path) {
  Log("读取演出文件：" + path);
  return ImportOr<EventData>(MovieFile(path), nullptr);
}

void TrackMgr::ExportEvent(const std::shared_ptr<EventData>& movieData, const std::string& exportName) {
  Log("保存演出文件：" + exportName);
  WriteFile(LDUtils::getStreamingAssetsPath() + MovieFile(exportName), data::WriteRecord(movieData));
}

}  // namespace QV
