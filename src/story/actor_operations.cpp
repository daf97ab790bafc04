// The operations of event scripts on characters.
#include "actors/character_model.h"
#include "actors/role_character.h"
#include "app/config/qv_config.h"
#include "app/resources/resource_mgr.h"
#include "enemies/enemy_service.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/physics/body.h"
#include "framework/helper/qv_helper.h"
#include "fx/scene_camera_mgr.h"
#include "player/player_service.h"
#include "story/event_mgr.h"
#include "story/scene_proxy.h"
#include "story/scene_trigger_event.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

std::string TemplateOf(int characterId) {
  const std::string name = QVHelper::GetCharacterName(characterId);
  if (QVHelper::IsMapObject(characterId)) return "Prefabs\\MapObject\\" + name;
  const char* folder = QVHelper::IsPlayer(characterId)  ? "Player\\"
                       : QVHelper::IsNpc(characterId)   ? "Npc\\"
                       : QVHelper::IsEnemy(characterId) ? "Enemy\\"
                                                        : "";
  return std::string("Prefabs\\Characters\\") + folder + name;
}

void StandStill(const Object& object) {
  if (auto* body = object.Get<Body>()) body->kind = BodyKind::Static;
}

bool IsCommonEnemy(int characterId) {
  return QVHelper::IsEnemy(characterId) && !QVHelper::IsBoss(characterId);
}

}  // namespace

RoleCharacter* EventMgr::CreateCharacter(const CharacterOperation& operation) {
  PATCHABLE(EventMgr::CreateCharacter, operation);
  const int id = operation.characterId;
  MapMgr* map = GameFacade::GetMapMgr();
  if (!map || !map->nowMapTrans) return nullptr;
  const SaveData* save = sceneProxy ? sceneProxy->saveData.get() : nullptr;
  const bool checksOpen = QVConfig::runningMode != ERunningMode::测试演出 && !operation.ignoreOpenDetection;
  if (checksOpen && !QVHelper::IsEnemy(id) && save) {
    if (!save->openData.CheckCharacterOpen(id)) return nullptr;
    const bool gone = id == static_cast<int>(ENpcId::米斯特) && MapMgr::nowMapId == EGameMap::关卡2_5 &&
                      !sceneProxy->NeverEnterRoom(EGameMap::Boss关卡下水道);
    if (gone) return nullptr;
  }
  if (!IsCommonEnemy(id) && map->FoundRole(id)) {
    LogWarning("角色" + std::to_string(id) + "已存在，不能重复创建");
    return nullptr;
  }
  const auto pattern = ResourceMgr::Load<Template>(TemplateOf(id));
  if (!pattern) return nullptr;
  Object* made = pattern->Make(map->nowMapTrans.get());
  made->SetLocalPosition(operation.InitPosition.V3());
  made->SetLocalScale({operation.scale, operation.scale, 1});
  auto* role = made->Get<RoleCharacter>();
  if (!role) return nullptr;
  role->modelPosture = operation.posture;
  role->defaultDirection = operation.direction;
  Register(*role, operation);
  if (operation.childWood) role->woodenChild = true;
  if (!operation.characterName.empty()) made->name = operation.characterName;
  role->Log("创建");
  return role;
}

void EventMgr::Register(RoleCharacter& role, const CharacterOperation& operation) {
  const int id = operation.characterId;
  PlayerService& players = *PlayerService::Instance();
  const SaveData* save = sceneProxy ? sceneProxy->saveData.get() : nullptr;
  if (QVHelper::IsHero(id)) {
    players.Hero = dynamic_cast<Player*>(&role);
    if (!operation.forbiddenCameraBind) GameFacade::GetCameraMgr()->SetBind(0, &role);
    return;
  }
  if (auto* enemy = dynamic_cast<Enemy*>(&role)) {
    EnemyService& enemies = *EnemyService::Instance();
    enemy->object().name = role.CharacterName() + std::to_string(enemies.totalEnemyCout + 1);
    enemy->level = operation.level;
    enemy->hpKeRate = operation.hpKeResetRate;
    enemies.AddEnemy(*enemy);
  }
  const bool partner = QVHelper::IsTimeSoul(id);
  if (partner) players.VodEziz = dynamic_cast<Player*>(&role);
  const bool mayFollow = partner || id == static_cast<int>(ENpcId::比陶);
  if (mayFollow && save && save->openData.CheckCharacterFollow(id))
    role.SetFollow(static_cast<int>(save->currentHeroId));
  else
    StandStill(role.object());
}

RoleCharacter* EventMgr::CreateInteractiveCharacter(const CharacterOperation& operation) {
  PATCHABLE(EventMgr::CreateInteractiveCharacter, operation);
  RoleCharacter* role = CreateCharacter(operation);
  if (role) role->object().GetOrAdd<SceneTriggerEvent>()->LoadEvent(MapMgr::nowMapId, operation.characterId);
  return role;
}

void EventMgr::ActorEvt(CharacterOperation& event) {
  PATCHABLE(EventMgr::ActorEvt, event);
  MapMgr* map = GameFacade::GetMapMgr();
  RoleCharacter* role = map->FoundRole(event.characterId);
  Character* character = map->FoundCharacter(event.characterId);
  switch (event.eActorOperation) {
    case EActorOperation::创建角色:
      if (event.disable && QVHelper::IsEnemy(event.characterId)) return;
      if (QVHelper::IsTimeSoul(event.characterId))
        CreateInteractiveCharacter(event);
      else
        CreateCharacter(event);
      return;
    case EActorOperation::创建互动角色:
      CreateInteractiveCharacter(event);
      return;
    case EActorOperation::角色控制:
      if (!role) return;
      role->allowControl = event.allowControl;
      PlayerService::Instance()->characterControlled = role;
      return;
    case EActorOperation::角色朝向:
      if (!role) return;
      role->modelPosture = event.posture;
      if (event.aimCharacterId == 0)
        role->StartIdle(event.direction);
      else
        role->FaceToRole(map->FoundRole(event.aimCharacterId));
      return;
    case EActorOperation::角色显示:
      if (character) character->object().SetActive(true);
      return;
    case EActorOperation::角色跟随:
      if (role) role->SetFollow(event.aimCharacterId);
      return;
    case EActorOperation::角色销毁:
      if (character) Destroy(&character->object());
      return;
    case EActorOperation::角色状态:
      if (role) role->SetSequentState(event.eRoleState);
      return;
    case EActorOperation::小表情:
      if (role) role->ShowExpress(event.eCharacterExpress);
      return;
    default:
      NotBuilt("EventMgr::ActorEvt " + nameOf(event.eActorOperation));
  }
}

}  // namespace QV
