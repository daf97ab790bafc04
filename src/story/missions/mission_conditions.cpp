// What finishes missions.
#include <algorithm>
#include <unordered_map>

#include "data/enums/story.h"
#include "engine/core/log.h"
#include "framework/helper/text.h"
#include "player/bag/bag_mgr.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

// The reported event. Some conditions read its data; others look only at the state of the game.
struct Report {
  const SceneProxy& proxy;
  const Value::List& data;

  template <class T>
  std::optional<T> At(std::size_t index) const {
    T value{};
    if (index >= data.size() || !data[index].To(value)) return {};
    return value;
  }
};

// True when the spoken line is in the list and all the others were spoken before.
bool AreAllLinesSpoken(const MissionCondition& need, const Report& now) {
  const auto line = now.At<std::uint32_t>(1);
  if (!line) return false;
  if (*line != 0 && need.dialogIdList.find(std::to_string(*line)) == std::string::npos) return false;
  const auto lines = Split(need.dialogIdList, ',');
  return std::all_of(lines.begin(), lines.end(), [&](std::string_view text) {
    const auto id = ParseNumber<std::uint32_t>(text);
    return id && (*id == *line || now.proxy.CheckDialogAppeared(*id));
  });
}

bool HasItems(const MissionCondition& need, const Report& now) {
  if (const auto got = now.At<std::uint32_t>(0); got && *got != need.itemId) return false;
  return GameFacade::GetBagMgr()->HasItem(need.itemId, need.itemCount);
}

using Test = bool (*)(const MissionCondition& need, const Report& now);
using enum EMissionCondition;
const std::unordered_map<EMissionCondition, Test> kTests{
    {单NPC对话,
     [](auto& need, auto& now) {
       const auto kind = now.template At<EDialogType>(0);
       const auto id = now.template At<std::uint32_t>(1);
       return kind && id && need.CheckDialogHit(*kind, *id);
     }},
    {获得物品, HasItems},
    {击杀全部怪物, [](auto&, auto&) { return true; }},
    {资源交互, [](auto& need, auto& now) { return now.template At<int>(0) == need.character.characterId; }},
    {进入地图, [](auto& need, auto& now) { return now.template At<EGameMap>(0) == need.mapId; }},
    {时间切换, [](auto& need, auto& now) { return now.template At<ETimePeriod>(0) == need.timePeriod; }},
    {等级升级, [](auto& need, auto& now) { return now.template At<int>(0) >= need.value; }},
    {强化武器, [](auto& need, auto& now) { return now.template At<bool>(0) == need.flag; }},
    {持有金钱,
     [](auto&, auto& now) {
       const auto wanted = now.template At<int>(0);
       return wanted && now.proxy.saveData->playerData.goldCoin >= *wanted;
     }},
    {离开地图, [](auto& need, auto& now) { return now.template At<EGameMap>(0) == need.mapId; }},
    {击杀某个怪物, [](auto& need, auto& now) { return now.template At<EEnemyId>(0) == need.enemyId; }},
    {当前地图, [](auto& need, auto&) { return need.mapId == MapMgr::nowMapId; }},
    {多NPC对话, AreAllLinesSpoken},
    {当前时间, [](auto& need, auto& now) { return need.timePeriod == now.proxy.CurrentTimePeriod(); }},
};

}  // namespace

void TrackMission::CheckAllMissionTrigger(EMissionCondition conditionType, const Value::List& data) {
  for (const MissionPtr& mission : std::vector(missions)) CheckMissionTrigger(mission, conditionType, data);
}

void TrackMission::CheckMissionTrigger(const MissionPtr& mission, EMissionCondition conditionType,
                                       const Value::List& data) {
  for (const MissionFinish& finish : mission->finishList) {
    const auto& conditions = finish.conditionList;
    const bool finished = conditions.empty() ||
                          std::any_of(conditions.begin(), conditions.end(), [&](const MissionCondition& one) {
                            return one.conditionType == conditionType && CheckMissionCondition(one, data);
                          });
    if (!finished) continue;
    // Another mission's end may have ended this one during the same report.
    if (CheckNowTask(mission->id)) HandleMissionFinished(mission, finish);
    return;
  }
}

bool TrackMission::CheckMissionCondition(const MissionCondition& condition, const Value::List& data) const {
  const auto test = kTests.find(condition.conditionType);
  if (test == kTests.end() || !test->second(condition, {*sceneProxy, data})) return false;
  const auto& further = condition.addtionalCondition;
  if (!further) return true;
  Log("判断附加条件：" + nameOf(further->conditionType));
  return CheckMissionCondition(*further, {});
}

}  // namespace QV
