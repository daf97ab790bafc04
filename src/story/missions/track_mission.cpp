#include "story/missions/track_mission.h"

#include <algorithm>

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/number_ranges.h"
#include "data/enums/story.h"
#include "data/lookup.h"
#include "data/tables/config_data.h"
#include "data/tables/texts.h"
#include "data/text/localization_service.h"
#include "engine/core/log.h"
#include "framework/event_types.h"
#include "framework/helper/text.h"
#include "story/flow/track_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/tips/tip_records.h"

namespace QV {

namespace {

// Most missions that one call may take in a row. Missions that finish as soon as they are taken could otherwise follow
// one another in a circle.
constexpr int kMaxMissionsAtOnce = 100;

// True for groups whose missions follow one another.
bool IsChained(EMissionType type) { return type == EMissionType::主线 || type == EMissionType::支线; }

// Returns the missions that a new game begins with: the first of each main or branch group, and all of any other group.
std::vector<std::pair<TrackMission::GroupPtr, TrackMission::MissionPtr>> Entries(const MissionData& data) {
  std::vector<std::pair<TrackMission::GroupPtr, TrackMission::MissionPtr>> entries;
  for (const auto& [groupId, config] : data.mission) {
    const auto group = data.GetGroup(groupId);
    if (!config || !group) continue;
    for (const auto& mission : config->missionList) {
      if (!mission) continue;
      entries.emplace_back(group, mission);
      if (IsChained(group->missionType)) break;
    }
  }
  return entries;
}

void Announce(const std::string& group) {
  LocalizationService& words = *LocalizationService::Instance();
  Notify(QVEventType::CV_GAME_INFOCENTER,
         TextInfo{FormatText(words.Translate("事件进展：{0}"), {words.Translate(group)})});
  Notify(QVEventType::CV_MISSION_REFRESH);
}

bool HasLine(std::uint32_t id) {
  const auto* lines = ConfigDataManager::GetDataDictionary(&DialogTable::description());
  return lines && lines->contains(id);
}

}  // namespace

TrackMission::TrackMission(TrackMgr& trackMgr) : sceneProxy(SceneProxy::Get()), trackMgr(&trackMgr) {}

TrackMission::GroupPtr TrackMission::GroupOf(const Mission& mission) const {
  return sceneProxy->missionData->GetGroup(mission.groupId);
}

// --- From files and saves

void TrackMission::Clear() {
  missions.clear();
  nowMainMission = nowBranchMission = nullptr;
  finishedGroup.clear();
  groupMissionDic.clear();
  dialogInMainSet.clear();
  dialogInBranchSet.clear();
}

void TrackMission::LoadMission(const MissionData& data) {
  for (const auto& [group, mission] : Entries(data)) AddMission(mission, group->missionType, true);
  CheckAllMissionTrigger(EMissionCondition::获得物品);  // the item may be in the bag already
}

void TrackMission::UpdateMission(const MissionData& data) {
  MissionInfo& saved = sceneProxy->saveData->missionInfo;
  const MissionData& known = *sceneProxy->missionData;
  if (!known.GetGroup(saved.groupIdTagged)) saved.groupIdTagged = 0;  // newer files may lack the pinned group
  for (const auto& [groupId, ids] : saved.nowMissionDic) {
    for (const int id : ids) {
      const MissionPtr mission = known.GetMission(groupId, id);
      if (!mission) {
        Log("删除任务：" + std::to_string(id));
        continue;
      }
      if (id == saved.nowMainMissonId)
        nowMainMission = mission;
      else if (id == saved.nowBranchMissonId)
        nowBranchMission = mission;
      if (data.GetGroup(groupId)) missions.push_back(mission);
    }
  }
  // The last main mission stays current after its end: automatic saves are named after it, and not made without one.
  const int last = saved.nowMainMissonId;
  if (!nowMainMission && sceneProxy->CheckMissionFinished(last))
    nowMainMission = known.GetMission(last / StoryRanges::missionIdRang, last);
  for (const auto& [group, mission] : Entries(data)) {
    if (CheckNowTask(mission->id) || sceneProxy->CheckMissionFinished(mission->id)) continue;
    Log("新增任务：" + QVConfig::GetMissionFileName(group->id) + nameOf(group->missionType) + "/" +
        group->name + "/" + mission->name);
    AddMission(mission, group->missionType, false);
  }
  for (const int id : saved.doneGroup)
    if (const GroupPtr group = known.GetGroup(id)) finishedGroup.push_back(group);
  for (const auto& [groupId, id] : saved.groupMissionIdDic)
    if (const MissionPtr mission = known.GetMission(groupId, id)) groupMissionDic[groupId] = mission;
  // The marks of lines are made anew instead of loaded: newer files may have other missions.
  for (const MissionPtr& mission : missions) {
    const GroupPtr group = mission->tipSimple.empty() ? nullptr : GroupOf(*mission);
    if (group) UpdateDialogOptionSet(*mission, group->missionType, true);
  }
  CheckAllMissionTrigger(EMissionCondition::获得物品);  // the item may be in the bag already
  Notify(QVEventType::CV_MISSION_REFRESH);
}

void TrackMission::SaveTo(MissionInfo& saved) const {
  saved.nowMissionDic.clear();
  for (const MissionPtr& mission : missions) saved.nowMissionDic[mission->groupId].insert(mission->id);
  if (nowMainMission) saved.nowMainMissonId = nowMainMission->id;
  if (nowBranchMission) saved.nowBranchMissonId = nowBranchMission->id;
  saved.doneGroup.clear();
  for (const GroupPtr& group : finishedGroup) saved.doneGroup.insert(group->id);
  saved.groupMissionIdDic.clear();
  for (const auto& [groupId, mission] : groupMissionDic) saved.groupMissionIdDic[groupId] = mission->id;
  saved.dialogInMainSet = dialogInMainSet;
  saved.dialogInBranchSet = dialogInBranchSet;
}

// --- Taking and dropping

void TrackMission::AddMission(const MissionPtr& mission, EMissionType missionType, bool updateGroup) {
  missions.push_back(mission);
  if (updateGroup) groupMissionDic[mission->groupId] = mission;
  if (IsChained(missionType)) sceneProxy->saveData->missionInfo.AddLog(mission->groupId, mission->tipDetail);
  if (!mission->tipSimple.empty()) UpdateDialogOptionSet(*mission, missionType, true);
}

void TrackMission::RemoveMission(const MissionPtr& mission, EMissionType missionType) {
  std::erase_if(missions, [&](const MissionPtr& one) { return one->id == mission->id; });
  sceneProxy->saveData->missionInfo.finishedMission.insert(mission->id);
  if (!mission->tipSimple.empty()) UpdateDialogOptionSet(*mission, missionType, false);
}

bool TrackMission::ContainMission(const Mission& mission) const { return CheckNowTask(mission.id); }

bool TrackMission::CheckNowTask(int id) const {
  return std::any_of(missions.begin(), missions.end(), [id](const MissionPtr& one) { return one->id == id; });
}

void TrackMission::UpdateDialogOptionSet(const Mission& mission, EMissionType missionType, bool add) {
  if (!IsChained(missionType)) return;
  auto& marked = missionType == EMissionType::主线 ? dialogInMainSet : dialogInBranchSet;
  for (const MissionFinish& finish : mission.finishList) {
    for (const MissionCondition& condition : finish.conditionList) {
      if (condition.conditionType != EMissionCondition::单NPC对话 ||
          condition.dialogType != EDialogType::对话)
        continue;
      if (!add)
        marked.erase(condition.dialogOrOptionId);
      else if (HasLine(condition.dialogOrOptionId))
        marked.insert(condition.dialogOrOptionId);
    }
  }
}

void TrackMission::AddNewMission(int groupId, const std::vector<int>& nextList) {
  const GroupPtr group = sceneProxy->missionData->GetGroup(groupId);
  if (!group) return;
  if (nextList.empty()) {
    FinishMissionGroup(group);
    return Notify(QVEventType::CV_MISSION_REFRESH);
  }
  const struct Chain {
    int& count;
    bool begins = count == 0;
    ~Chain() {
      if (begins) count = 0;
    }
  } chain{chainLength_};
  for (const int id : nextList) {
    const MissionPtr next = sceneProxy->missionData->GetMission(groupId, id);
    if (!next || CheckNowTask(id)) continue;
    if (++chain.count > kMaxMissionsAtOnce && sceneProxy->CheckMissionFinished(id)) {
      LogError("任务无限循环：" + group->name + "/" + next->name);
      continue;
    }
    if (IsChained(group->missionType)) ShowNewMission(next, *group);
    AddMission(next, group->missionType, true);
    CheckMissionTrigger(next, EMissionCondition::获得物品, {});  // the item may be in the bag already
  }
}

void TrackMission::FinishMissionGroup(const GroupPtr& group) {
  groupMissionDic.erase(group->id);
  if (!IsChained(group->missionType)) return;
  finishedGroup.push_back(group);
  MissionInfo& info = sceneProxy->saveData->missionInfo;
  if (info.groupIdTagged == group->id) info.groupIdTagged = 0;
}

// While the player has pinned another branch group, a new branch mission shows only in the journal.
void TrackMission::ShowNewMission(const MissionPtr& mission, const MissionGroupConfig& group) {
  if (mission->tipSimple.empty()) return;
  MissionInfo& info = sceneProxy->saveData->missionInfo;
  const bool main = group.missionType == EMissionType::主线;
  const bool shown = main || (group.missionType == EMissionType::支线 &&
                              (info.groupIdTagged < 1 || info.groupIdTagged == group.id));
  info.showableGroup.insert(group.id);
  if (!shown) return;
  (main ? nowMainMission : nowBranchMission) = mission;
  Announce(group.name);
}

}  // namespace QV
