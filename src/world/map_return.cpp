// Returning to a saved room, after loading a game or after a battle of the story.
#include "data/characters/partner.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/maps.h"
#include "data/enums/players.h"
#include "data/enums/rooms.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/lookup.h"
#include "data/world/map_data.h"
#include "enemies/enemy.h"
#include "engine/core/log.h"
#include "framework/helper/qv_helper.h"
#include "fx/scene_camera_mgr.h"
#include "player/player_service.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/interaction/scene_trigger_event.h"
#include "story/npc/npc.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

// True for enemies that are not saved: the room creates its own again, other enemies create theirs, and dead ones
// stay dead.
bool IsRecreated(const RoleCharacter& role) {
  const auto* enemy = dynamic_cast<const Enemy*>(&role);
  return enemy && (enemy->movePoint >= 0 || enemy->ignoreCounting || enemy->isDead);
}

void AddAtFirstDoor(TempMapData& room, int characterId) {
  const auto config = data::Lookup(QVConfig::mapData->data, room.mapId);
  TempRoleData& one = room.roleList.emplace_back();
  one.characterId = characterId;
  if (!config || config->door.doorList.empty() || !config->door.doorList.front()) return;
  const MapDoor& door = *config->door.doorList.front();
  one.pos = SVector3(door.bornPos.x, door.bornPos.y, 0);
  one.direction = door.bornDirection == EDirection::None ? EDirection::下左 : door.bornDirection;
}

}  // namespace

std::shared_ptr<TempMapData> MapMgr::SaveMapData() {
  if (!nowMapTrans) return nullptr;
  auto saved = std::make_shared<TempMapData>();
  saved->mapId = nowMapId;
  const SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  if (camera && camera->mainCameraTrans) saved->cameraPos = SVector3(camera->mainCameraTrans->position());
  for (const RoleCharacter* role : GetAllRole()) {
    if (IsRecreated(*role)) continue;
    const Vec3 place = role->object().position();
    TempRoleData& one = saved->roleList.emplace_back();
    one.characterId = role->CharacterId();
    one.pos = SVector3(place.x, place.y, 0);
    const auto* resident = dynamic_cast<const NPC*>(role);  // turns back when the hero leaves him
    const bool looksAtHero = resident && resident->autoFaceHero;
    one.direction = looksAtHero ? resident->defaultDirection : role->currentDirection;
    one.posture = role->modelPosture;
    one.childWood = role->woodenChild;
    one.isInteractiveRole = role->object().Get<SceneTriggerEvent>();
  }
  return saved;
}

std::shared_ptr<TempMapData> MapMgr::CreateTownData() {
  const bool known = lastMapType == EMapType::主城 && !QVHelper::IsPlotCopy(lastMapId);
  auto town = std::make_shared<TempMapData>();
  town->mapId = known ? lastMapId : EGameMap::城镇广场;
  for (const Player* player : GetAllPlayer()) AddAtFirstDoor(*town, player->CharacterId());
  return town;
}

// Plays an event script: covers the screen, creates the room and its characters, and uncovers the screen.
void MapMgr::RestoreMap(const std::shared_ptr<TempMapData>& tempMapData, std::function<void()> onLoaded) {
  PATCHABLE(MapMgr::RestoreMap, maybe(tempMapData), onLoaded);
  if (!tempMapData) LogError("没有可恢复的地图");
  const std::shared_ptr<TempMapData> target = tempMapData ? tempMapData : CreateTownData();
  const auto isHero = [](const TempRoleData& one) { return QVHelper::IsHero(one.characterId); };
  const EPlayerId hero = sceneProxy->saveData->currentHeroId;
  if (hero != EPlayerId::None && std::ranges::none_of(target->roleList, isHero))
    AddAtFirstDoor(*target, static_cast<int>(hero));
  auto list = std::make_shared<RunNeed>();
  list->action = std::move(onLoaded);
  const auto next = [&list]<class T>(std::shared_ptr<T> event) {
    (*event->bools)[BaseEvent::Wait] = true;
    list->events.push_back(event);
    return event;
  };

  auto cover = next(std::make_shared<CameraOperation>());
  cover->eCameraOperation = ECameraOperation::屏幕遮罩;
  cover->fadeAction = MotionMask::淡入;
  cover->hideLoading = true;

  auto room = next(std::make_shared<SceneOperation>());
  room->eMapOperation = EMapOperation::创建场景;
  room->map = target->mapId;
  room->isRestoredMap = target == tempMapData;  // without a saved room, the room's own characters are created

  auto view = next(std::make_shared<CameraOperation>());
  view->eCameraOperation = ECameraOperation::移动到位置;
  view->MovePosition = target->cameraPos;

  for (const TempRoleData& saved : target->roleList) {
    auto role = next(std::make_shared<CharacterOperation>());
    role->eActorOperation =
        saved.isInteractiveRole ? EActorOperation::创建互动角色 : EActorOperation::创建角色;
    role->eRoleState = ERoleState::闲置;
    role->characterId = StoryNumber(saved.characterId);  // the partner may have changed her style since
    role->posture = saved.posture;
    role->direction = saved.direction;
    role->childWood = saved.childWood;
    role->InitPosition = saved.pos;
    if (!QVHelper::IsHero(saved.characterId)) continue;
    auto control = next(std::make_shared<CharacterOperation>());
    control->eActorOperation = EActorOperation::角色控制;
    control->characterId = saved.characterId;
    control->allowControl = true;
  }

  auto uncover = next(std::make_shared<CameraOperation>());
  uncover->eCameraOperation = ECameraOperation::屏幕遮罩;
  uncover->fadeAction = MotionMask::淡出;
  GameFacade::GetEventMgr()->Play(list, true, false);
}

void MapMgr::ReturnToLastRoom() {
  RestoreMap(lastMapData, [] {
    if (TrackMgr* track = GameFacade::GetTrackMgr()) track->CheckFlow();
  });
}

}  // namespace QV
