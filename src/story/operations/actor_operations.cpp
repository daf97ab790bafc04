// The operations of event scripts on characters.
#include "actors/character_model.h"
#include "actors/role_character.h"
#include "app/resources/resource_mgr.h"
#include "data/config/qv_config.h"
#include "data/lookup.h"
#include "data/world/map_data.h"
#include "enemies/enemy_service.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/physics/body.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "fx/scene_camera_mgr.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/host/event_mgr.h"
#include "story/interaction/scene_trigger_event.h"
#include "story/npc/npc.h"
#include "story/world/scene_proxy.h"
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

// How he stands there follows from where he lives, whoever puts him into the room.
void Settle(NPC& resident, SceneProxy& scene) {
  const int id = resident.CharacterId();
  const auto here = scene.GetAllNpcPos(MapMgr::nowMapId);
  const auto own = std::ranges::find_if(here, [id](const auto& place) { return place->characterId == id; });
  const auto place = own == here.end() ? scene.GetCurrentNpcPos(id) : *own;
  if (!place) return;
  resident.defaultSortingOrder = place->defaultOrder;
  resident.autoFaceHero = place->autoFaceHero;
}

bool IsCommonEnemy(int characterId) {
  return QVHelper::IsEnemy(characterId) && !QVHelper::IsBoss(characterId);
}

}  // namespace

std::vector<std::string> EventMgr::AssetsOf(const BaseEvent& event) const {
  PATCHABLE(EventMgr::AssetsOf, event);
  if (const auto* actor = dynamic_cast<const CharacterOperation*>(&event))
    return {TemplateOf(actor->eActorOperation == EActorOperation::角色变身 ? actor->aimCharacterId
                                                                           : actor->characterId)};
  if (const auto* screen = dynamic_cast<const UIOperation*>(&event))
    return screen->ImageName.empty() ? std::vector<std::string>{}
                                     : std::vector<std::string>{"Texture\\UICustom\\" + screen->ImageName};
  const auto* scene = dynamic_cast<const SceneOperation*>(&event);
  if (!scene || scene->eMapOperation != EMapOperation::创建场景) return {};
  std::vector<std::string> assets{"Prefabs\\Map\\" + nameOf(scene->map)};
  const auto config = QVConfig::mapData ? data::Lookup(QVConfig::mapData->data, scene->map) : nullptr;
  if (config)
    for (const MapEnemyPoint& point : config->enemy.movePoints)
      assets.push_back(TemplateOf(static_cast<int>(point.enemyId)));
  if (sceneProxy)
    for (const auto& place : sceneProxy->GetAllNpcPos(scene->map))
      assets.push_back(TemplateOf(place->characterId));
  return assets;
}

bool EventMgr::MayCreate(const CharacterOperation& operation) {
  PATCHABLE(EventMgr::MayCreate, operation);
  const int id = operation.characterId;
  const SaveData* save = sceneProxy ? sceneProxy->saveData.get() : nullptr;
  const bool checksOpen = QVConfig::runningMode != ERunningMode::测试演出 && !operation.ignoreOpenDetection;
  if (checksOpen && !QVHelper::IsEnemy(id) && save) {
    if (!save->openData.CheckCharacterOpen(id)) return false;
    const bool gone = id == static_cast<int>(ENpcId::米斯特) && MapMgr::nowMapId == EGameMap::关卡2_5 &&
                      !sceneProxy->NeverEnterRoom(EGameMap::Boss关卡下水道);
    if (gone) return false;
  }
  const bool present = !IsCommonEnemy(id) && GameFacade::GetMapMgr()->FoundRole(id);
  if (present) LogWarning("角色" + std::to_string(id) + "已存在，不能重复创建");
  return !present;
}

RoleCharacter* EventMgr::CreateCharacter(const CharacterOperation& operation) {
  PATCHABLE(EventMgr::CreateCharacter, operation);
  const MapMgr* map = GameFacade::GetMapMgr();
  if (!map || !map->nowMapTrans || !MayCreate(operation)) return nullptr;
  const auto pattern = ResourceMgr::Load<Template>(TemplateOf(operation.characterId));
  if (!pattern) return nullptr;
  Object* made = pattern->Make(map->nowMapTrans.get(), false);
  auto* role = made->Get<RoleCharacter>();
  if (auto* resident = dynamic_cast<NPC*>(role); resident && sceneProxy) Settle(*resident, *sceneProxy);
  made->SetActive(true);
  made->SetLocalPosition(operation.InitPosition.V3());
  made->SetLocalScale({operation.scale, operation.scale, 1});
  if (!role) {
    StandStill(*made);
    return nullptr;
  }
  role->modelPosture = operation.posture;
  role->defaultDirection = operation.direction;
  Register(*role, operation);
  if (operation.childWood) role->woodenChild = true;
  if (!operation.characterName.empty()) made->name = operation.characterName;
  role->Log("创建");
  return role;
}

void EventMgr::Register(RoleCharacter& role, const CharacterOperation& operation) {
  PATCHABLE(EventMgr::Register, role, operation);
  const int id = operation.characterId;
  PlayerService& players = *PlayerService::Instance();
  const SaveData* save = sceneProxy ? sceneProxy->saveData.get() : nullptr;
  if (QVHelper::IsHero(id)) {
    players.Hero = dynamic_cast<Hero*>(&role);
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
  if (partner) players.VodEziz = dynamic_cast<VodEziz*>(&role);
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

void EventMgr::ActorEvt(const std::shared_ptr<CharacterOperation>& evt) {
  PATCHABLE(EventMgr::ActorEvt, evt);
  CharacterOperation& event = *evt;
  MapMgr* map = GameFacade::GetMapMgr();
  RoleCharacter* role = map->FoundRole(event.characterId);
  Character* character = map->FoundCharacter(event.characterId);
  const auto named = [&] {  // some entries may mean one of many by its name
    return event.characterName.empty() ? character : map->FoundByName(event.characterName);
  };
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
    case EActorOperation::角色缩放:
      if (!character) return;
      character->object().SetLocalScale({event.scale, event.scale, 1});
      return Log(FormatText("{0}缩放{1}", {event.characterId, event.scale}));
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
    case EActorOperation::角色变身:
      return Transformation(event);
    case EActorOperation::释放技能:
      return ReleaseSkill(event);
    case EActorOperation::角色动画:
      if (!character) return;
      character->PlayMotion(event.motion, event.playSpeed);
      character->motionTime = event.MoveTime;
      return;
    case EActorOperation::移动到角色:
      return MoveToCharacter(event);
    case EActorOperation::移动到位置: {
      Character* mover = named();
      if (!mover) return;
      Vec3 target = mover->object().position();
      if (!event.ignoreX) target.x = event.MoveVector.x;
      if (!event.ignoreY) target.y = event.MoveVector.y;
      if (event.moveMode == EMoveMode::匀速) event.RunTime = event.MoveTime;
      return Move(mover, target, event);
    }
    case EActorOperation::移动一段距离:
      if (!character) return;
      if (event.moveMode == EMoveMode::匀速) event.RunTime = event.MoveTime;
      return Move(character,
                  character->object().position() +
                      Vec3{event.setX ? event.MoveVector.x : 0, event.setY ? event.MoveVector.y : 0, 0},
                  event);
    case EActorOperation::木头人:
      if (auto* puppet = dynamic_cast<RoleCharacter*>(named()))
        puppet->woodenChild = event.onOff != EOnOff::关闭;
      return;
    case EActorOperation::角色碰撞:
      if (character)
        for (Component* part : character->object().components())
          if (auto* circle = dynamic_cast<CircleCollider*>(part))
            circle->SetEnabled(event.onOff == EOnOff::开启);
      return;
    case EActorOperation::动画控制:
      if (!role || !role->characterModel) return;
      if (event.control == EControl::暂停) role->characterModel->PauseMotion();
      if (event.control == EControl::继续) role->characterModel->ResumeMotion();
      return;
    case EActorOperation::None:
      return;
  }
}

// Another character takes the place of this one, who stays when the other cannot come.
void EventMgr::Transformation(CharacterOperation& event) {
  PATCHABLE(EventMgr::Transformation, event);
  const RoleCharacter* role = GameFacade::GetMapMgr()->FoundRole(event.characterId);
  if (!role) return;
  event.InitPosition = SVector3(Vec3(role->object().position().XY()));
  event.direction = role->currentDirection;
  if (const auto* enemy = dynamic_cast<const Enemy*>(role)) event.level = enemy->level;
  CharacterOperation next = event;
  next.characterId = event.aimCharacterId;
  if (!MayCreate(next) || !ResourceMgr::Load<Template>(TemplateOf(next.characterId)))
    return LogWarning(FormatText("{0}不能变身为{1}", {event.characterId, next.characterId}));
  Destroy(&role->object());
  CreateCharacter(next);
  const bool smuggler = event.characterId == static_cast<int>(ENpcId::米斯特) &&
                        event.aimCharacterId == static_cast<int>(EEnemyId::米斯特走私犯);
  if (smuggler && sceneProxy && sceneProxy->saveData) sceneProxy->saveData->openData.miSiTeTransform = true;
}

void EventMgr::ReleaseSkill(const CharacterOperation& event) {
  PATCHABLE(EventMgr::ReleaseSkill, event);
  constexpr auto kSmokeShell = static_cast<ERoleState>(102), kFirstOwnSkill = static_cast<ERoleState>(201);
  MapMgr* map = GameFacade::GetMapMgr();
  auto* role = dynamic_cast<RoleCharacter*>(map->FoundCharacter(event.characterId));
  if (!role) return;
  Character* aim = map->FoundCharacter(event.aimCharacterId);
  if (event.eRoleState == kSmokeShell) {  // she goes there, and then stands
    if (!aim) return;
    const Vec3 place = aim->object().position() + Vec3(event.MoveVector.V2());
    return role->SetSequentState(kSmokeShell, {ERoleState::闲置, place});
  }
  if (event.aimCharacterId != 0) role->ATKTarget = aim;
  if (event.eRoleState != kFirstOwnSkill) return role->SetSequentState(event.eRoleState);
  role->FaceToTarget();
  role->SetSequentState(kFirstOwnSkill, {true});
}

// Stops one unit before the other, who then looks at him.
void EventMgr::MoveToCharacter(const CharacterOperation& event) {
  PATCHABLE(EventMgr::MoveToCharacter, event);
  MapMgr* map = GameFacade::GetMapMgr();
  Character *mover = map->FoundCharacter(event.characterId),
            *goal = map->FoundCharacter(event.aimCharacterId);
  if (!mover || !goal) return;
  const Vec3 place = goal->object().position();
  Move(mover, place - mover->Towards(place), event);
  if (auto* host = dynamic_cast<RoleCharacter*>(goal)) host->FaceToRole(mover);
}

void EventMgr::Move(Character* character, Vec3 target, const CharacterOperation& event) {
  PATCHABLE(EventMgr::Move, maybe(character), target, event);
  if (event.moveMode == EMoveMode::瞬时) return character->object().SetPosition(target);
  if (event.moveMode != EMoveMode::匀速) return;
  if (event.moveType == EMoveType::不动) return character->UniformToTarget(target, event.MoveTime);
  auto* role = dynamic_cast<RoleCharacter*>(character);
  if (!role) return;
  const auto path = GameFacade::GetMapMgr()->GetPathLine(role, target, true);
  const std::vector<Vec3> points = path.value_or(std::vector<Vec3>{});  // without any it says so and stays
  event.moveType == EMoveType::走路 ? role->StartWalking(points) : role->StartRunning(points);
}

}  // namespace QV
