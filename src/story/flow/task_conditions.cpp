#include "story/flow/task_conditions.h"

#include "data/config/qv_config.h"
#include "data/enums/enemies.h"
#include "data/enums/maps.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "enemies/enemy_service.h"
#include "player/bag/bag_mgr.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

struct Facts {
  const SceneProxy& proxy;
  const SaveData& save;
  EGameMap map;
};

// In room 关卡2_2, the bomb smuggler alone does not keep the door shut.
bool IsRoomCleared() {
  const EnemyService& enemies = *EnemyService::Instance();
  if (EnemyService::Instance()->CheckEnemyAllDead()) return true;
  const auto& left = enemies.enemyList;
  return MapMgr::nowMapId == EGameMap::关卡2_2 && left.size() == 1 && left[0] &&
         left[0]->CharacterId() == static_cast<int>(EEnemyId::炸弹走私犯);
}

// The partner may not leave while she crouches.
bool CanPartnerLeave(const TaskCondition&, const Facts&) {
  const Player* partner = PlayerService::Instance()->VodEziz.get();
  return !partner || !partner->IsDefend();
}

constexpr int kBackDoor = 198, kFrontDoor = 178;  // the back door stays shut once the front door is open

bool IsDoorAllowed(const TaskCondition& need, const Facts& now) {
  const OpenData& opened = now.save.openData;
  if (opened.CheckDoorForbidden(need.doorIndex)) return false;
  return need.doorIndex != kBackDoor || !opened.CheckDoorOpened(kFrontDoor);
}

bool IsLikedEnough(const TaskCondition& need, const Facts& now) {
  const int* known = now.save.haoGanDuDic.find(static_cast<int>(need.npcId));
  const int favour = known ? *known : -1;
  switch (need.eOperator) {
    case EOperator::等于:
      return favour == need.haoGanDu;
    case EOperator::大于:
      return favour > need.haoGanDu;
    case EOperator::小于:
      return favour < need.haoGanDu;
    case EOperator::大于等于:
      return favour >= need.haoGanDu;
    case EOperator::小于等于:
      return favour <= need.haoGanDu;
  }
  return false;
}

template <EGameMap map>
bool IsFirstVisit(const TaskCondition&, const Facts& now) {
  return now.map == map && now.proxy.NeverEnterRoom(map);
}
template <EGameMap below, EGameMap above>
bool IsFirstWayDown(const TaskCondition&, const Facts& now) {
  return now.map == below && MapMgr::lastMapId == above && now.proxy.GetRoomArriveTime(above) == 1;
}

template <bool OpenData::*flag>
bool HasHappened(const TaskCondition&, const Facts& now) {
  return now.save.openData.*flag;
}

using Test = bool (*)(const TaskCondition& need, const Facts& now);
using enum EFlowCondition;
const std::unordered_map<EFlowCondition, Test> kTests{
    {怪物全部死亡, [](auto& need, auto&) { return IsRoomCleared() == need.needed; }},
    {第一次进入生活区,
     [](auto&, auto& now) { return now.map == EGameMap::生活区 && !now.save.openData.enterMainCity; }},
    {第一次进入副本,
     [](auto&, auto& now) {
       return MapMgr::currentMapType == EMapType::副本 && !now.save.openData.enterCopy;
     }},
    {好感度, IsLikedEnough},
    {完成任务,
     [](auto& need, auto& now) { return now.proxy.CheckMissionFinished(need.missionId) == need.needed; }},
    {获得物品, [](auto& need, auto&) { return GameFacade::GetBagMgr()->HasItem(need.itemId, 0); }},
    {迪鲁可以离开, CanPartnerLeave},
    {第一次进入Boss关卡下水道, IsFirstVisit<EGameMap::Boss关卡下水道>},
    {及时进入Boss关卡下水道,
     [](auto& need, auto&) { return GameFacade::GetMapMgr()->EnterBossRoom1OnTime() == need.needed; }},
    {允许离开关卡5,
     [](auto&, auto& now) { return !now.save.openData.miSiTeTransform || now.save.openData.miSiTeDead; }},
    {Boss支线12开启, HasHappened<&OpenData::openBossLine12>},
    {Boss支线3开启, HasHappened<&OpenData::openBossLine3>},
    {小游戏,
     [](auto& need, auto& now) {
       const bool* result = now.save.miniGameResult.find(need.miniGameType);
       return result && *result == need.needed;
     }},
    {时间, [](auto& need, auto& now) { return need.timePeriod == now.proxy.CurrentTimePeriod(); }},
    {离开剧情战斗, [](auto&, auto&) { return QVConfig::leavingClick; }},
    {第一次进入工坊, IsFirstVisit<EGameMap::工坊>},
    {第一次进入Boss关卡鼠洞, IsFirstVisit<EGameMap::Boss关卡巨鼠>},
    {第一次从工坊二楼下楼, IsFirstWayDown<EGameMap::工坊, EGameMap::工坊二楼>},
    {第一次从鬣狗公会下楼, IsFirstWayDown<EGameMap::鬣狗公会一楼, EGameMap::鬣狗公会二楼>},
    {第一次进入鬣狗公会二楼, IsFirstVisit<EGameMap::鬣狗公会二楼>},
    {所在场景,
     [](auto& need, auto& now) {
       return need.mapId == now.map && (MapMgr::currentMapType != EMapType::副本 || MapMgr::MapIsValid);
     }},
    {允许门互动, IsDoorAllowed},
};

}  // namespace

bool IsConditionMet(const TaskCondition& condition) {
  const SceneProxy& proxy = *SceneProxy::Get();
  const auto test = kTests.find(condition.eCountOperation);
  return test == kTests.end() || test->second(condition, {proxy, *proxy.saveData, MapMgr::nowMapId});
}

EMurmurOpenType RefusalOf(const TaskCondition& condition) {
  return condition.eCountOperation == 迪鲁可以离开 ? EMurmurOpenType::迪鲁抱头时和门互动
                                                   : condition.murmurType;
}

}  // namespace QV
