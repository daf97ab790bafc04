#include "world/map_mgr.h"

#include <limits>

#include "actors/character_model.h"
#include "actors/prop_service.h"
#include "actors/role_character.h"
#include "app/audio/audio_system.h"
#include "app/resources/bundle_system.h"
#include "app/resources/resource_mgr.h"
#include "data/characters/partner.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/maps.h"
#include "data/enums/players.h"
#include "data/enums/rooms.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/lookup.h"
#include "data/save/save_service.h"
#include "data/tables/table_service.h"
#include "enemies/enemy_service.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "framework/small_components.h"
#include "fx/go_cache_service.h"
#include "fx/scene_camera_mgr.h"
#include "player/player_service.h"
#include "story/flow/track_mgr.h"
#include "story/missions/event_obstacle.h"
#include "story/npc/npc.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/operation_progress.h"
#include "ui/screen/ui_service.h"
#include "world/furniture.h"
#include "world/map.h"
#include "world/map_cell_service.h"
#include "world/map_mission.h"
#include "world/mini_map.h"
#include "world/path_engine.h"
#include "world/resource_character.h"

namespace QV {

namespace {

constexpr int kLeft = 3001, kRight = 3002, kTop = 3003, kBottom = 3004;  // ids of the room's boundary objects
constexpr float kSideMargin = 0.1f;

std::string RoomPath(EGameMap map) { return "Prefabs\\Map\\" + nameOf(map); }

Dictionary<std::string, std::uint32_t> FirstFurniture() {
  Dictionary<std::string, std::uint32_t> first;
  for (const FurnitureSlot& slot : FurnitureSlots()) first[slot.key] = slot.firstId;
  return first;
}

// The space between two boundary objects; kept in `known` once both exist.
MapMgr::Range RangeBetween(MapMgr& map, int low, int high, float Vec3::*axis, MapMgr::Range& known) {
  if (known.low != known.high) return known;
  const Character *from = map.FoundCharacter(low), *to = map.FoundCharacter(high);
  if (from && to)
    known = {from->object().position().*axis + kSideMargin, to->object().position().*axis - kSideMargin};
  return known;
}

bool IsSamePerson(const Character& one, int characterId) {
  return StoryNumber(one.CharacterId()) == StoryNumber(characterId);
}

// Does not search inside roles, since no role contains another: crowds of enemies call this in the same step.
std::vector<RoleCharacter*> RolesIn(const Object* room) {
  std::vector<RoleCharacter*> roles;
  const auto search = [&roles](const auto& self, const Object& object) -> void {
    if (auto* role = object.Get<RoleCharacter>()) return roles.push_back(role);
    for (const Object* child : object.children()) self(self, *child);
  };
  if (room) search(search, *room);
  return roles;
}

}  // namespace

const PerRun MapMgr::perRun_(gameStatus, currentMapType, lastMapType, nowMapId, lastMapId, globalMapId,
                             miniMapId, isNewMap, MapIsValid, AllowLeaving);

MapMgr::MapMgr()
    : furnitureDic(FirstFurniture()),
      bossLine3TimeStart(std::numeric_limits<float>::lowest()),
      bossLine3TimeEnd(std::numeric_limits<float>::max()) {}

void MapMgr::OnAwake() {
  SubMgr::OnAwake();
  // A new or loaded game begins without a room, although tasks may already ask for it.
  nowMapId = lastMapId = {};
  currentMapType = lastMapType = {};
  Init();
}

// Resets everything that belonged to the last room.
void MapMgr::Init() {
  mapRangeX = mapRangeY = {};
  mapMurmurSet.clear();
  mapMurmurExpressSet.clear();
  PlayerService::Instance()->characterControlled = nullptr;
  PlayerService::Instance()->Resetting();
  EnemyService::Instance()->Resetting();
  PropService::Instance()->Resetting();
  GoCacheService::Instance()->ClearAll();
  for (const Ref<AudioSource>& sound : std::exchange(mapEffectList, {}))
    if (sound) Destroy(&sound->object());
  MapIsValid = AllowLeaving = false;
  miniMap = MiniMap::Create();
  UIService::Instance()->CloseOfRoom();
}

void MapMgr::ReadFurniture() {
  furnitureDic = FirstFurniture();
  for (const auto& [place, item] : sceneProxy->saveData->furnitureDic) furnitureDic[place] = item;
}

// --- Changing rooms

void MapMgr::ChangeMap(EGameMap map, bool isRestorMap, std::function<void()> onLoaded) {
  const auto room = ResourceMgr::Load<Template>(RoomPath(map));
  if (!room) {
    LogError("没有地图资源：" + nameOf(map));
    MapIsValid = static_cast<bool>(nowMapTrans);
    if (!MapIsValid) AssetBundleSystem::EndDamaged();  // no room to stay in
    return;
  }
  DestroyMap(map);
  Log("创建地图：" + nameOf(map));
  nowMapId = map;
  if (map == EGameMap::酒馆二楼) ReadFurniture();
  nowMapTrans = room->Make();
  mapComponent = nowMapTrans->GetOrAdd<Map>();
  mapComponent->isRestoredMap = isRestorMap;
  mapComponent->onLoaded = std::move(onLoaded);
  InitTileCellDic();
  pathEngine = nowMapTrans->GetOrAdd<PathEngine>();
  pathEngine->obstacleSet = GetTileObstacle();
}

void MapMgr::DestroyMap(EGameMap newMapId) {
  if (!nowMapTrans) return;
  TrackMgr* track = GameFacade::GetTrackMgr();
  // Pictures of rooms are large. Keep those of the last room, to which the player may turn back, and free those of
  // the room before.
  AssetBundleSystem* bundles = AssetBundleSystem::Instance;
  if (bundles && lastMapId != nowMapId && lastMapId != newMapId)
    bundles->RemoveBundle(std::string(assets::kRoot) + RoomPath(lastMapId));
  lastMapId = nowMapId;
  lastMapType = currentMapType;
  if (QVHelper::IsPlotCopy(newMapId)) lastMapData = SaveMapData();
  const bool leavesHyenas = nowMapId == EGameMap::鬣狗公会一楼 && newMapId != EGameMap::鬣狗公会二楼;
  if (leavesHyenas) sceneProxy->saveData->openData.forbiddenMurmurInHyena = true;
  track->GiveUpTempFlow();
  Log("销毁地图：" + nowMapTrans->name);
  if (mapComponent) mapComponent->Leave();  // now, since the next room may ask for the number of visits
  Destroy(nowMapTrans.get());
  nowMapTrans = nullptr;
  if (nowMapId != EGameMap::射击场地) track->GiveUpLifeFlow(EPlayerEvtLifeRange::当前场景);
  Init();
  GameFacade::GetCameraMgr()->SetUnBind();
  GameFacade::GetCameraMgr()->CloseMapEffect();
  SaveService::Instance()->SaveGameData();
}

// --- Characters

template <class T, class Test>
T* MapMgr::Find(Test test) {
  if (!nowMapTrans) return nullptr;
  for (T* one : nowMapTrans->InChildren<T>(true))
    if (test(*one)) return one;
  return nullptr;
}

std::vector<RoleCharacter*> MapMgr::GetAllRole() { return RolesIn(nowMapTrans.get()); }

std::vector<Player*> MapMgr::GetAllPlayer() {
  std::vector<Player*> players;
  for (RoleCharacter* role : RolesIn(nowMapTrans.get()))
    if (auto* player = role->As<Player>()) players.push_back(player);
  return players;
}

Character* MapMgr::FoundCharacter(int characterId) {
  return Find<Character>([&](const Character& one) { return IsSamePerson(one, characterId); });
}

RoleCharacter* MapMgr::FoundRole(int characterId) {
  for (RoleCharacter* role : RolesIn(nowMapTrans.get()))
    if (IsSamePerson(*role, characterId)) return role;
  return nullptr;
}

Character* MapMgr::FoundByName(const std::string& name) {
  if (name.empty()) return nullptr;
  return Find<Character>([&](const Character& one) { return one.object().name == name; });
}

std::vector<Object*> MapMgr::FoundBaZi() {
  std::vector<Object*> targets;
  if (!nowMapTrans) return targets;
  for (const BaZi* mark : nowMapTrans->InChildren<BaZi>()) targets.push_back(&mark->object());
  return targets;
}

void MapMgr::CreateResource(const std::shared_ptr<MapResourcePoint>& point) {
  const MapMgr* maps = GameFacade::GetMapMgr();
  Object* room = maps ? maps->nowMapTrans.get() : nullptr;
  if (!room) return;
  Object* made = NewObject(nameOf(point->resourceId), room);
  made->SetLocalPosition(point->position.V2());
  made->SetLocalRotation(Quat::AboutZ(point->rotation));
  made->SetLocalScale({point->scale.x, point->scale.y, 1});
  made->GetOrAdd<ResourceCharacter>()->InitResouceModel(point);
}

// --- Limits and paths

MapMgr::Range MapMgr::GetMapRangeX() { return RangeBetween(*this, kLeft, kRight, &Vec3::x, mapRangeX); }

MapMgr::Range MapMgr::GetMapRangeY() { return RangeBetween(*this, kBottom, kTop, &Vec3::y, mapRangeY); }

bool MapMgr::IsInRange(Vec3 place) {
  const auto in = [](Range range, float at) {
    return range.low == range.high || (range.low <= at && at <= range.high);
  };
  return in(GetMapRangeX(), place.x) && in(GetMapRangeY(), place.y);
}

std::optional<std::vector<Vec3>> MapMgr::GetPathLine(const RoleCharacter* role, Vec3 to, bool checkCellLine) {
  if (!role || !nowMapTrans) return {};
  const Vec3 from = role->object().position(), goal = role->PlaceFor(to);
  if (!QVGraphic::CheckMapRangeBlock(role, from, goal)) return std::vector{from, goal};
  if (!checkCellLine || !pathEngine) return {};
  auto path = pathEngine->GetLinePoint(&role->object(), from, goal);
  if (path)
    for (Vec3& point : *path) point = role->PlaceFor(point);
  return path;
}

MapMgr::Cells MapMgr::FindCells(bool movable) {
  Cells cells;
  const TileGrid* grid = pathEngine ? pathEngine->Grid() : nullptr;
  if (!grid) return cells;
  const Range x = GetMapRangeX(), y = GetMapRangeY();
  const SVector3Int low = grid->WorldToCell({x.low, y.low}), high = grid->WorldToCell({x.high, y.high});
  for (int column = low.x; column <= high.x; ++column) {
    for (int line = low.y; line <= high.y; ++line) {
      const SVector3Int cell{column, line, 0};
      if (!IsInRange(pathEngine->GetCellCenterPosition(cell))) continue;
      if (pathEngine->GetBlock(cell, QVConfig::blockTagMapAI) != movable) cells.insert(cell);
    }
  }
  return cells;
}

void MapMgr::InitTileCellDic() {
  if (nowMapId == EGameMap::None || mapObstacleDic.contains(nowMapId)) return;
  mapObstacleDic[nowMapId] = MapCellService::ImportCell(nowMapId, false)->GetData();
}

const MapMgr::Cells* MapMgr::GetTileObstacle() {
  const auto known = mapObstacleDic.find(nowMapId);
  return known == mapObstacleDic.end() ? nullptr : &known->second;
}

// --- Look and sound

void MapMgr::UpdateRoleShader() {
  for (const RoleCharacter* role : GetAllRole())
    if (role->characterModel) role->characterModel->UpdateShader();
}

// --- Story

void MapMgr::RefreshEventObstacle() {
  if (!nowMapTrans) return;
  for (auto* thing : nowMapTrans->InChildren<EventObstacle>(true)) thing->Init();
}

void MapMgr::RefreshMapMission() {
  if (!nowMapTrans) return;
  for (auto* exit : nowMapTrans->InChildren<MapMission>(true)) exit->Init();
  for (auto* person : nowMapTrans->InChildren<NPC>(true)) person->InitMissionIcon();
}

void MapMgr::InitGameStatus() {
  gameStatus = currentMapType == EMapType::副本 ? GameStatus::战斗 : GameStatus::正常;
}

bool MapMgr::EnterBossRoom1OnTime() {
  return bossLine3TimeEnd - bossLine3TimeStart < TableService::Instance()->GetBossLine3TimeCount();
}

void MapMgr::SetAllowLeaving() {
  if (!QVHelper::IsPlotCopy(nowMapId) || nowMapId == EGameMap::射击场地) return;
  AllowLeaving = true;
  Object* bar = GoCacheService::Instance()->GetOperationProgress();
  if (auto* progress = bar ? bar->Get<OperationProgress>() : nullptr) progress->ShowAllowLeaving();
}

void MapMgr::PlayMapEffect() {
  for (const Ref<AudioSource>& sound : mapEffectList)
    if (sound) sound->Resume();
}

void MapMgr::PauseMapEffect() {
  for (const Ref<AudioSource>& sound : mapEffectList)
    if (sound) sound->Pause();
}

}  // namespace QV
