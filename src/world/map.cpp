#include "world/map.h"

#include "actors/role_character.h"
#include "app/host/game.h"
#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/enums/characters.h"
#include "data/enums/maps.h"
#include "data/enums/rooms.h"
#include "data/enums/screens.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/lookup.h"
#include "data/save/save_service.h"
#include "data/tables/config_data.h"
#include "data/tables/world.h"
#include "enemies/enemy_service.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/ui/tween.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "fx/flip_service.h"
#include "fx/scene_camera_mgr.h"
#include "fx/sorting.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "ui/tips/tip_records.h"
#include "world/door_character.h"
#include "world/map_mgr.h"
#include "world/resource_character.h"

namespace QV {

namespace {

constexpr float kMaxWaitSeconds = 5;    // if nothing uncovers the screen earlier
constexpr float kSettleSeconds = 0.5f;  // before the room's name is shown

// Distance between the camera and the room's plane; a larger one shows more of the room.
float DepthOf(EGameMap map, EMapType type) {
  switch (map) {
    case EGameMap::Boss关卡陆珊瑚:
      return 20;
    case EGameMap::射击场地:
      return 14;
    case EGameMap::海岛营地:
    case EGameMap::海岛营地战斗场景:
      return 15;
    default:
      return type == EMapType::副本 ? 15 : 13;
  }
}

// Parses a list like "7,8"; logs and skips invalid numbers.
std::vector<int> ParseMissions(const std::string& list) {
  std::vector<int> ids;
  for (const std::string_view part : Split(list, ',')) {
    if (const auto id = ParseNumber<int>(part))
      ids.push_back(*id);
    else if (!part.empty())
      LogOnce("不是任务编号：" + list);
  }
  return ids;
}

}  // namespace

// --- Creation

void Map::OnCreate() {
  createTime = World::Get().RealTime();
  sceneProxy = SceneProxy::Get();
  animator = object().Get<Animator>();
  mapConfig = data::Lookup(QVConfig::mapData->data, MapMgr::nowMapId);
  if (!mapConfig) {
    LogError("地图没有数据：" + nameOf(MapMgr::nowMapId));
    mapConfig = std::make_shared<MapConfig>(MapMgr::nowMapId);
  }
  MapMgr::currentMapType = mapConfig->mapType;
  MapMgr::globalMapId = mapConfig->globalMap;
  MapMgr::miniMapId = mapConfig->miniMap;
  sceneProxy->saveData->openData.OpenMapGlobal(mapConfig->globalMap);
  sceneProxy->saveData->openData.OpenMapLevel(mapConfig->miniMap);
  SetMapPos();
  RaiseOrder(object(), MapPlane::Order(0));
  allowTimePeriodCount = !QVHelper::IsPlotCopy(mapConfig->mapId);
}

void Map::SetMapPos() {
  QVConfig::mapZ = DepthOf(mapConfig->mapId, mapConfig->mapType);
  object().SetLocalPosition({0, 0, QVConfig::mapZ});
}

// --- Start

void Map::OnStart() {
  GameFacade::GetCameraMgr()->ResetCameraRange();
  const EGameMap map = mapConfig->mapId;
  auto* swaying = map == EGameMap::鬣狗船头 ? object().Get<PositionTween>() : nullptr;
  if (swaying) swaying->from.z = swaying->to.z = QVConfig::mapZ;
  if (map == EGameMap::城镇广场 && sceneProxy->GetRoomArriveTime(EGameMap::酒馆) == 1)
    sceneProxy->SetTimePeriod(ETimePeriod::白天);
  InitResource();
  InitDoor();
  if (!isRestoredMap) InitNpc();
  GameFacade::GetMapMgr()->InitGameStatus();
  if (SaveService::Instance()->settingData->autoLockEnemy) EnemyService::Instance()->allowLockEnemy = true;
  GameFacade::GetDialogueMgr()->UpdateMurmurRandom();
  if (mapConfig->mapType == EMapType::副本)
    StartDungeon();
  else
    StartTown();

  InitEnemy();
  if (QVHelper::IsSecondMap(map)) sceneProxy->saveData->SetSecondMapCurrentNodeByMap(map);
  Notify(QVEventType::CV_VODEZIZ_UI_REFRESH);
  if (QVConfig::IsTouchMode()) Notify(QVEventType::CV_TOUCH_REFRESH_TYPE);
  Run(Load());
}

void Map::StartDungeon() {
  if (MapMgr::lastMapType == EMapType::主城)  // before any fight, and before the game is saved
    AddOnLoadedAction([] {
      if (VodEziz* partner = PlayerService::Instance()->VodEziz.get()) partner->EatSnacks();
    });
  MapMgr* mgr = GameFacade::GetMapMgr();
  const EGameMap map = mapConfig->mapId;
  MapMgr::isNewMap = true;
  Notify(QVEventType::CV_GAME_DISPLAY_BATTLE, true);
  OpenData& opened = sceneProxy->saveData->openData;
  if (opened.openTimeStop && QVHelper::IsUnderground(map)) sceneProxy->CheckAndOpenGuide(EGameGuide::时停);
  if (QVHelper::IsBossRoom(map)) {
    mgr->bossLine3TimeEnd = World::Get().GameTime();
    if (QVConfig::showDebug) {
      const double spent = mgr->bossLine3TimeEnd - mgr->bossLine3TimeStart;
      UIService::Instance()->ShowFloatText(FormatText("进入Boss房间用时{0}秒", {spent}), 0);
    }
    opened.miSiTeDead = true;
    if (map == EGameMap::Boss关卡下水道 && sceneProxy->NeverEnterRoom(map))
      AddOnLoadedAction([] { GameFacade::GetEventMgr()->PlayMovie("第一章-演出/第一章-创建剑客"); });
    return;
  }
  if (MapMgr::lastMapType == EMapType::主城 && !QVHelper::IsPlotCopy(map))
    AddOnLoadedAction([] { SaveService::Instance()->SaveDefault(); });
  if (map == EGameMap::关卡2_5) mgr->bossLine3TimeStart = World::Get().GameTime();
}

void Map::StartTown() {
  Notify(QVEventType::CV_GAME_DISPLAY_BATTLE, false);
  const bool fromWilds = MapMgr::lastMapType == EMapType::副本;
  SaveData& save = *sceneProxy->saveData;
  if (fromWilds) {
    EnemyService::Instance()->ClearEnemyCache();
    save.ClearTemporaryResourceStatus();
    PlayerService::Instance()->ResetPlayer();
  }
  const bool fromTavern = mapConfig->mapId == EGameMap::城镇广场 && MapMgr::lastMapId == EGameMap::酒馆;
  if (!fromTavern || save.openData.vanessaIneractive) return;
  AddOnLoadedAction([self = Ref<Map>(this)] {
    if (!self || !self->npcSet.contains(static_cast<int>(ENpcId::凡妮莎))) return;
    GameFacade::GetEventMgr()->PlayMovie("第一章-演出/来自内陆的女猎人-接受任务-第一次离开酒馆");
    self->sceneProxy->saveData->openData.vanessaIneractive = true;
  });
}

// --- Characters and objects

void Map::InitEnemy() {
  const SaveData& save = *sceneProxy->saveData;
  const bool awaitsMiSiTe = mapConfig->mapId == EGameMap::关卡2_5 && !save.openData.miSiTeDead &&
                            save.openData.CheckCharacterOpen(static_cast<int>(ENpcId::米斯特));
  if (awaitsMiSiTe) return;
  EnemyService::Instance()->InitEnemy(mapConfig->enemy);
}

void Map::InitResource() {
  for (const auto& point : mapConfig->resource.points)
    if (point && point->resourceId != EResouceId::None) MapMgr::CreateResource(point);
}

void Map::InitNpc() {
  npcSet.clear();
  for (const auto& place : sceneProxy->GetAllNpcPos(mapConfig->mapId)) {
    auto person = std::make_shared<CharacterOperation>();
    person->characterId = place->characterId;
    person->posture = place->posture;
    person->direction = place->direction;
    person->InitPosition = SVector3(place->position.x, place->position.y, 0);
    if (person->CreateInteractiveCharacter()) npcSet.insert(place->characterId);
  }
}

void Map::InitDoor() {
  TrackMgr* track = GameFacade::GetTrackMgr();
  for (const auto& door : mapConfig->door.doorList) {
    if (!door || door->doorId == EDoorId::电梯) continue;  // the story controls elevators
    const Character* here = GameFacade::GetMapMgr()->FoundCharacter(static_cast<int>(door->doorId));
    if (!dynamic_cast<const DoorCharacter*>(here)) continue;
    const std::string transfer =
        door->isSecondMapExit ? "事件/" + nameOf(door->secondMapType) + "传送" : "事件/场景传送";
    const std::string name = door->GetName() + "场景传送";
    const std::string& script = door->movieExit;
    const auto way = MakeDoorTask(*door, script.empty() ? name : script);
    way->conditionList = Conditions(*door);
    if (script.empty()) {
      way->SpeMovs.emplace_back().movName = transfer;
    } else {  // first the door's exit script, then the transfer
      way->fixedMov = std::make_shared<FixedMovie>();
      way->fixedMov->eventName = script;
      const auto after = MakeDoorTask(*door, name);
      after->evt->forceComplate = true;
      after->SpeMovs.emplace_back().movName = transfer;
      track->CreateTempFlow(after);
      way->next = {after->tid};
    }
    track->AddTempFlow(way);
  }
}

std::shared_ptr<NormalTask> Map::MakeDoorTask(const MapDoor& door, const std::string& name) const {
  auto task = std::make_shared<NormalTask>();
  task->tid = GameFacade::GetTrackMgr()->GetNewFlowId();
  task->tname = name;
  task->evt =
      std::make_shared<PlayerEvent>(mapConfig->mapId, static_cast<int>(door.doorId), EPlayerEvent::按键点击);
  return task;
}

// The conditions for using the door, with the murmurs for those that fail.
std::vector<TaskCondition> Map::Conditions(const MapDoor& door) const {
  std::vector<TaskCondition> conditions;
  const auto need = [&](EFlowCondition kind, EMurmurOpenType murmur = {}) -> TaskCondition& {
    TaskCondition& added = conditions.emplace_back();
    added.eCountOperation = kind;
    added.murmurType = murmur;
    return added;
  };
  need(EFlowCondition::迪鲁可以离开);
  if (mapConfig->mapType == EMapType::副本 && mapConfig->leavableWhenEnemyAllDead)
    need(EFlowCondition::怪物全部死亡, EMurmurOpenType::房间里有怪物导致无法使用功能);
  if (mapConfig->mapId == EGameMap::关卡2_5)
    need(EFlowCondition::允许离开关卡5, EMurmurOpenType::与上锁的门互动);
  need(EFlowCondition::允许门互动, EMurmurOpenType::与上锁的门互动).doorIndex = door.index;
  if (door.needKey)
    need(EFlowCondition::获得物品, EMurmurOpenType::与上锁的门互动).itemId = static_cast<int>(door.itemId);
  if (door.timePeriod != ETimePeriod::None) {
    const TrackMission& underWay = *GameFacade::GetTrackMgr()->trackMission;
    const auto missions = ParseMissions(door.missionRemoveTP);
    const bool always =
        !missions.empty() && std::ranges::all_of(missions, [&](int id) { return underWay.CheckNowTask(id); });
    if (!always) need(EFlowCondition::时间).timePeriod = door.timePeriod;
  }
  for (const int mission : ParseMissions(door.missionCond)) {
    TaskCondition& done = need(EFlowCondition::完成任务, EMurmurOpenType::与需要完成任务的门互动);
    done.missionId = mission;
    done.needed = true;
    done.taskMovie = door.missionMovie;
  }
  return conditions;
}

// --- Becoming visible

Routine Map::Load() {
  for (float waited = 0; !MapMgr::MapIsValid; waited += FrameTime()) {
    if (waited > kMaxWaitSeconds) MapMgr::MapIsValid = true;
    co_await NextFrame{};
  }
  co_await NextFrame{};  // by now all objects of the room have started
  Guarded([this] { Settle(); });
  co_await Seconds{kSettleSeconds};
  Guarded([this] {
    GameFacade::GetMapMgr()->ChangeSoundEffect(mapConfig->mapId);
    ShowName();
  });
  UIService::Instance()->AllowPlayerInput();  // a script of the last room may have disabled it
  const double spent = World::Get().RealTime() - createTime;
  Log("地图加载时间：" + std::to_string(static_cast<int>(spent * 1000)));
}

void Map::Settle() {
  MapMgr* mgr = GameFacade::GetMapMgr();
  // The characters of a saved room belong to its time of day, which therefore does not change now.
  if (!isRestoredMap && sceneProxy->CheckTimePeriod()) mgr->UpdateRoleShader();
  mgr->UpdateWeather();
  mgr->UpdateCamera();
  mgr->UpdateMapBgm();
  if (const auto loaded = std::exchange(onLoaded, nullptr)) Guarded(loaded);
  if (mgr->mapComponent.get() != this) return;  // onLoaded has changed the room
  GameFacade::GetTrackMgr()->CheckMission(EMissionCondition::进入地图, {static_cast<int>(mapConfig->mapId)});
  GameFacade::GetTrackMgr()->CheckFlow();
  mgr->RefreshEventObstacle();
  mgr->RefreshMapMission();
  Notify(QVEventType::UI_MINIMAP_UPDATE);
  FlipService::Instance()->FinishProgress();
}

void Map::ShowName() {
  const auto* row = ConfigDataManager::GetDataById<MapTable>(static_cast<std::uint32_t>(mapConfig->mapId));
  if (row && row->showName == 1) Notify(QVEventType::CV_GAME_INFOCENTER, TextInfo{row->mapName});
}

void Map::AddOnLoadedAction(std::function<void()> action) {
  onLoaded = [before = std::move(onLoaded), action = std::move(action)] {
    if (before) before();
    action();
  };
}

// --- Every frame

void Map::OnUpdate() {
  if (!MapMgr::MapIsValid) return;
  PlayerService& players = *PlayerService::Instance();
  if (InputService::CheckOptionDown() && !StoppedTime::IsOn() && !InputService::DisablePlayerInput())
    UIService::Instance()->OpenUI(UIName::UIMenu);
  if (UIService::IsDialogOpen || UIService::IsWeatherOpen) return;
  if (allowTimePeriodCount) sceneProxy->AddTimePeriod(FrameTime());
  SaveService::saveTimeCount += FrameTime();
  const bool due = MapMgr::currentMapType == EMapType::主城 && !onLoaded &&
                   SaveService::saveTimeCount > QVConfig::saveTime && players.CheckControllable();
  if (due && players.Hero && players.Hero->sequentState == ERoleState::闲置)
    SaveService::Instance()->SaveDefault();
}

void Map::OnDestroy() { Leave(); }

// --- Called by others

void Map::Leave() {
  if (std::exchange(hasLeft, true) || !mapConfig) return;
  OpenData& opened = sceneProxy->saveData->openData;
  if (mapConfig->mapType == EMapType::副本)
    opened.enterCopy = true;
  else if (mapConfig->mapId == EGameMap::生活区 || mapConfig->mapId == EGameMap::初始房间)
    opened.enterMainCity = true;
  sceneProxy->AddRoomArriveTime(mapConfig->mapId);
}

void Map::HandleResource(int characterId) {
  const auto point = mapConfig->GetResource(characterId);
  auto* resource = dynamic_cast<ResourceCharacter*>(GameFacade::GetMapMgr()->FoundCharacter(characterId));
  if (resource && point) {
    resource->InteractiveResource();
    const bool isTemp = point->resourceType == EResourceType::可破坏点 ||
                        (point->resourceType == EResourceType::采集点 && !point->allowBroken);
    sceneProxy->saveData->UpdateResourceStatus(MapMgr::nowMapId, characterId, EResourceStatus::已交互,
                                               isTemp);
  }
  GameFacade::GetTrackMgr()->CheckMission(EMissionCondition::资源交互, {characterId});
}

void Map::PlayAnimation(EMapMotion motion) {
  Log("场景动画：" + nameOf(motion));
  OpenData& opened = sceneProxy->saveData->openData;
  if (motion == EMapMotion::水注满动画) opened.mapMotionPassage = EMapMotion::水已注满;
  if (motion == EMapMotion::水消失动画) opened.mapMotionUnderground = EMapMotion::水已消失;
  if (animator) animator->SetInt("EMapMotion", static_cast<int>(motion));
}

void Map::EnableAnimation(bool enable) {
  if (animator) animator->SetEnabled(enable);
}

}  // namespace QV
