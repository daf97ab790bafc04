// What event scripts do with characters.
#include <limits>

#include "actors/character_model.h"
#include "actors/role_character.h"
#include "app/host/game.h"
#include "app/resources/bundle_system.h"
#include "app/resources/resource_mgr.h"
#include "data/characters/partner.h"
#include "data/config/qv_config.h"
#include "data/enums/characters.h"
#include "data/enums/enemies.h"
#include "data/enums/game.h"
#include "data/enums/players.h"
#include "data/enums/rooms.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/story/npc_data.h"
#include "enemies/enemy_service.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/physics/body.h"
#include "framework/event_types.h"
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
#include "world/ambient_life.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

void StandStill(const Object& object) {
  // Objects without a Body are left as they are.
  if (auto* body = object.Get<Body>()) body->kind = BodyKind::Static;
}

// The resident's place nearest to the position sets his sorting order and whether he turns to the hero. Without a place
// in this room, his current place does.
void Settle(NPC& resident, SceneProxy& scene, Vec2 at) {
  const int id = resident.CharacterId();
  auto place = scene.GetCurrentNpcPos(id);
  const auto person = scene.GetNpcInfo(id);
  float nearest = std::numeric_limits<float>::max();
  // Without a configuration the loop sees only the current place, which may be null.
  for (const auto& known : person && person->npcConfig ? person->npcConfig->pos : std::vector{place}) {
    const bool here = known && known->mapId == MapMgr::nowMapId;
    // A place in another room gets the distance nearest itself, so the comparison below can never
    // choose it. With places 5 and 3 units away, the first sets nearest to 5 and the second
    // replaces it; on a tie the earlier one stays.
    const float away = here ? Distance(known->position.V2(), at) : nearest;
    if (away < nearest) place = known;
    nearest = std::min(nearest, away);
  }
  if (!place) return;
  resident.defaultSortingOrder = place->defaultOrder;
  resident.autoFaceHero = place->autoFaceHero;
}

// Common enemies may be in a room several times under one id, so CanCreate does not look for an
// earlier one.
bool IsCommonEnemy(int characterId) {
  return QVHelper::IsEnemy(characterId) && !QVHelper::IsBoss(characterId);
}

// True when the player knows the character, and he is not in the room yet.
bool CanCreate(int id, bool ignoreOpenDetection) {
  // Enemies are never asked for in the save. For others the question is dropped in the test mode
  // for scenes, or when the entry says so.
  const bool checksOpen = QVConfig::runningMode != ERunningMode::测试演出 && !ignoreOpenDetection;
  if (checksOpen && !QVHelper::IsEnemy(id)) {
    const SceneProxy& state = *SceneProxy::Get();
    // 米斯特 no longer appears in 关卡2_5 once the player has been in Boss关卡下水道.
    const bool gone = id == static_cast<int>(ENpcId::米斯特) && MapMgr::nowMapId == EGameMap::关卡2_5 &&
                      !state.NeverEnterRoom(EGameMap::Boss关卡下水道);
    if (gone || !state.saveData->openData.CheckCharacterOpen(id)) return false;
  }
  const RoleCharacter* alike = IsCommonEnemy(id) ? nullptr : GameFacade::GetMapMgr()->FoundRole(id);
  // FoundRole may return a character whose id differs from the one asked for, so the ids are
  // compared again.
  const bool present = alike && alike->CharacterId() == id;  // the partner's other style is replaced
  if (present) LogWarning("角色" + std::to_string(id) + "已存在，不能重复创建");
  return !present;
}

// Registers a new character wherever he must be known.
void Register(RoleCharacter& role, int id, const CharacterOperation& operation) {
  // The hero is finished after the first block and never reaches the choice between following and
  // standing still at the end.
  PlayerService& players = *PlayerService::Instance();
  if (QVHelper::IsHero(id)) {
    players.Hero = dynamic_cast<Hero*>(&role);
    if (!operation.forbiddenCameraBind) GameFacade::GetCameraMgr()->SetBind(0, &role);
    return;
  }
  if (auto* enemy = dynamic_cast<Enemy*>(&role)) {
    EnemyService& enemies = *EnemyService::Instance();
    // The number is one more than the count so far: with 4 enemies counted, the name ends in 5. It
    // keeps enemies of one kind apart when they are looked up by name.
    enemy->object().name = role.CharacterName() + std::to_string(enemies.totalEnemyCout + 1);
    enemy->level = operation.level;
    enemy->hpKeRate = operation.hpKeResetRate;
    enemies.AddEnemy(*enemy);
  }
  const bool partner = QVHelper::IsTimeSoul(id);
  if (partner) {
    players.VodEziz = dynamic_cast<VodEziz*>(&role);
    Notify(QVEventType::CV_VODEZIZ_UI_REFRESH);  // updates her buttons
  }
  // Only the partner and 比陶 can follow, and only while the save says they do. They follow the hero
  // named in the save, so currentHeroId must be right before they are created.
  const bool mayFollow = partner || id == static_cast<int>(ENpcId::比陶);
  const SaveData& save = *SceneProxy::Get()->saveData;
  if (mayFollow && save.openData.CheckCharacterFollow(id))
    role.SetFollow(static_cast<int>(save.currentHeroId));
  else
    StandStill(role.object());
}

// An instant move sets the position at once. A uniform move either glides straight to the target
// within MoveTime, or walks or runs along a path found on the map, where MoveTime is not used.
// Other modes do nothing. Gliding works for every character, but a path needs a RoleCharacter.
void Move(Character& character, Vec3 target, const CharacterOperation& operation) {
  if (operation.moveMode == EMoveMode::瞬时) return character.object().SetPosition(target);
  if (operation.moveMode != EMoveMode::匀速) return;
  if (operation.moveType == EMoveType::不动) return character.UniformToTarget(target, operation.MoveTime);
  auto* role = dynamic_cast<RoleCharacter*>(&character);
  if (!role) return;
  const auto path = GameFacade::GetMapMgr()->GetPathLine(role, target, true);
  const std::vector<Vec3> points = path.value_or(std::vector<Vec3>{});  // without any, it logs that
  operation.moveType == EMoveType::走路 ? role->StartWalking(points) : role->StartRunning(points);
}

// Returns the character with the entry's name; without a name, the one with its id.
Character* Target(const CharacterOperation& operation) {
  const std::string& name = operation.characterName;
  return name.empty() ? operation.GetCharacter() : GameFacade::GetMapMgr()->FoundByName(name);
}

}  // namespace

static std::string FolderAndName(int id) {
  // The first match decides. An id that fits none of the three gets no subfolder, only its name.
  const char* folder = QVHelper::IsPlayer(id)  ? "Player\\"
                       : QVHelper::IsNpc(id)   ? "Npc\\"
                       : QVHelper::IsEnemy(id) ? "Enemy\\"
                                               : "";
  return folder + QVHelper::GetCharacterName(id);
}

std::string CharacterTemplate(int id) {
  return (QVHelper::IsMapObject(id) ? "Prefabs\\MapObject\\" : "Prefabs\\Characters\\") + FolderAndName(id);
}

std::vector<std::string> CharacterAssets(int id) {
  return {CharacterTemplate(id), "Animation\\角色\\" + FolderAndName(id) + "\\vantri"};
}

// --- The characters meant

Character* CharacterOperation::GetCharacter() const {
  return GameFacade::GetMapMgr()->FoundCharacter(characterId);
}

RoleCharacter* CharacterOperation::GetRoleCharacter() const {
  return GameFacade::GetMapMgr()->FoundRole(characterId);
}

Character* CharacterOperation::GetAimCharacter() const {
  return GameFacade::GetMapMgr()->FoundCharacter(aimCharacterId);
}

// --- Coming and going

RoleCharacter* CharacterOperation::Create(int id) {
  // Checks first, then builds, places and registers the character. A null result does not always
  // mean that nothing was made: a template without a RoleCharacter leaves its object standing in
  // the room.
  SceneProxy& state = *SceneProxy::Get();
  // From here on the converted number counts for checks, paths and registration. The characterId
  // of the entry stays unchanged.
  id = GameNumber(id, state.saveData->currentVodEzizId);
  Object* room = GameFacade::GetMapMgr()->nowMapTrans.get();
  if (!room || !CanCreate(id, ignoreOpenDetection)) return nullptr;
  const auto pattern = ResourceMgr::Load<Template>(CharacterTemplate(id));
  if (!pattern) {
    // A missing template is normally just a character who does not appear. For the hero, while
    // there is none yet, it goes to EndDamaged instead.
    if (QVHelper::IsHero(id) && !PlayerService::Instance()->Hero) AssetBundleSystem::EndDamaged();
    return nullptr;
  }
  // Passers-by have to give way before the resident is made, so that the same person is not seen
  // twice.
  if (QVHelper::IsNpc(id))
    for (auto* street : room->InChildren<PasserbyManager>()) street->MakeRoomFor(id);
  Object* made = pattern->Make(room, false);
  auto* role = made->Get<RoleCharacter>();
  // Must come before SetActive, so that the resident already has his sorting order and
  // autoFaceHero when he becomes active.
  if (auto* resident = dynamic_cast<NPC*>(role)) Settle(*resident, state, InitPosition.V3().XY());
  made->SetActive(true);
  made->SetLocalPosition(InitPosition.V3());
  made->SetLocalScale({scale, scale, 1});
  // Plain objects have no posture, direction or registration; they are only kept from moving.
  if (!role) {
    StandStill(*made);
    return nullptr;
  }
  role->modelPosture = posture;
  role->defaultDirection = direction;
  Register(*role, id, *this);
  if (childWood) role->woodenChild = true;
  // Comes after Register, which names enemies by their count; a name given in the entry has to
  // win, since Target looks characters up by it.
  if (!characterName.empty()) made->name = characterName;
  role->Log("创建");
  return role;
}

RoleCharacter* CharacterOperation::Create() {
  // The disable flag holds back enemies only; any other character is created in spite of it.
  if (disable && QVHelper::IsEnemy(characterId)) return nullptr;
  return QVHelper::IsTimeSoul(characterId) ? CreateInteractiveCharacter() : Create(characterId);
}

RoleCharacter* CharacterOperation::CreateInteractiveCharacter() {
  RoleCharacter* role = Create(characterId);
  // The partner may be refused, and then there is nothing to attach her events to. Otherwise they
  // are loaded for the present room under her story number.
  if (role)
    role->object().GetOrAdd<SceneTriggerEvent>()->LoadEvent(MapMgr::nowMapId, StoryNumber(characterId));
  return role;
}

void CharacterOperation::ShowCharacter() {
  if (Character* character = GetCharacter()) character->object().SetActive(true);
}

// First ends what the character is doing: a skill may hold a player, or show something beside the character. Only ice
// stays: its end would harm the character, and could kill.
static void Remove(Character& character) {
  auto* role = dynamic_cast<RoleCharacter*>(&character);
  if (role && role->sequentState != ERoleState::冰冻) role->StartIdle();
  Destroy(&character.object());
}

void CharacterOperation::DestroyRole() {
  if (Character* character = GetCharacter()) Remove(*character);
}

// The old character stays when the new one cannot be created.
void CharacterOperation::Transformation() {
  RoleCharacter* role = GetRoleCharacter();
  if (!role) return;
  // Position, direction and level pass to the new character through the fields of this operation,
  // which Create and Register read. The entry's own values are overwritten by this. The level is
  // taken over only from an enemy; otherwise the entry's level holds.
  InitPosition = SVector3(Vec3(role->object().position().XY()));
  direction = role->currentDirection;
  if (const auto* enemy = dynamic_cast<const Enemy*>(role)) level = enemy->level;
  // Create makes the same two checks, but by then the old character would be gone. They are made
  // here first, so that a refusal leaves him in place.
  if (!CanCreate(aimCharacterId, ignoreOpenDetection) ||
      !ResourceMgr::Load<Template>(CharacterTemplate(aimCharacterId)))
    return LogWarning(FormatText("{0}不能变身为{1}", {characterId, aimCharacterId}));
  Remove(*role);
  // Calls the version with an id, so neither the disable flag nor the partner's events play a part
  // in a transformation.
  Create(aimCharacterId);
  // Only this one pair is remembered in the save.
  const bool smuggler = characterId == static_cast<int>(ENpcId::米斯特) &&
                        aimCharacterId == static_cast<int>(EEnemyId::米斯特走私犯);
  if (smuggler) SceneProxy::Get()->saveData->openData.miSiTeTransform = true;
}

// --- Control and looks

void CharacterOperation::Controllable() {
  RoleCharacter* role = GetRoleCharacter();
  if (!role) return;
  role->allowControl = allowControl;
  // Set even when allowControl is false, so it names the character last dealt with here and does
  // not prove that he can be controlled.
  PlayerService::Instance()->characterControlled = role;
}

void CharacterOperation::DirectionCharacter() {
  RoleCharacter* role = GetRoleCharacter();
  if (!role) return;
  // The posture has to be set before the character goes idle, because the idle state may choose
  // its motion by it, as NpcStateIdle does.
  role->modelPosture = posture;
  // An aim of 0 means nobody: the character then takes the direction of the entry instead of
  // turning to someone.
  if (aimCharacterId == 0)
    role->StartIdle(direction);
  else
    role->FaceToRole(GameFacade::GetMapMgr()->FoundRole(aimCharacterId));
}

void CharacterOperation::FollowCharacter() {
  if (RoleCharacter* role = GetRoleCharacter()) role->SetFollow(aimCharacterId);
}

void CharacterOperation::ScaleCharacter() {
  Character* character = GetCharacter();
  if (!character) return;
  character->object().SetLocalScale({scale, scale, 1});
  Log(FormatText("{0}缩放{1}", {characterId, scale}));
}

void CharacterOperation::PlayMotion() {
  Character* character = GetCharacter();
  if (!character) return;
  character->PlayMotion(motion, playSpeed);
  character->motionTime = MoveTime;
}

void CharacterOperation::ControlMotion() {
  const RoleCharacter* role = GetRoleCharacter();
  if (!role || !role->characterModel) return;
  // Any other value of control leaves the motion as it is.
  if (control == EControl::暂停) role->characterModel->PauseMotion();
  if (control == EControl::继续) role->characterModel->ResumeMotion();
}

void CharacterOperation::PlayCharacterExpress() {
  if (RoleCharacter* role = GetRoleCharacter()) role->ShowExpress(eCharacterExpress);
}

void CharacterOperation::WoodenChildCharacter() {
  // Everything but 关闭 switches this on, whereas Collider2DCharacter switches on for 开启 alone.
  if (auto* puppet = dynamic_cast<RoleCharacter*>(Target(*this))) puppet->woodenChild = onOff != EOnOff::关闭;
}

void CharacterOperation::Collider2DCharacter() {
  const Character* character = GetCharacter();
  if (!character) return;
  // Affects all circle colliders of the character; colliders of other shapes keep their state.
  for (Component* part : character->object().components())
    if (auto* circle = dynamic_cast<CircleCollider*>(part)) circle->SetEnabled(onOff == EOnOff::开启);
}

// --- States and skills

void CharacterOperation::SetStateCharacter() {
  if (RoleCharacter* role = GetRoleCharacter()) role->SetSequentState(eRoleState);
}

// Three cases: the smoke shell needs a place, the first own skill needs a target to face, and
// every other state is simply entered.
void CharacterOperation::ReleaseSkill() {
  constexpr auto kFirstOwnSkill = static_cast<ERoleState>(201);
  auto* role = dynamic_cast<RoleCharacter*>(GetCharacter());
  if (!role) return;
  Character* aim = GetAimCharacter();
  if (eRoleState == kSmokeShell) {  // she moves to the place, then stands
    if (!aim) return;
    // MoveVector is an offset from the aim here, not a position: with the aim at (10, 2) and an
    // offset of (-1, 0), she goes to (9, 2).
    const Vec3 place = aim->object().position() + Vec3(MoveVector.V2());
    return role->SetSequentState(kSmokeShell, {ERoleState::闲置, place});
  }
  // With an aim of 0 the character keeps the target he had. An aim that is not in the room clears
  // it.
  if (aimCharacterId != 0) role->ATKTarget = aim;
  if (eRoleState != kFirstOwnSkill) return role->SetSequentState(eRoleState);
  // Relies on ATKTarget, so it must stay below the line that sets it.
  role->FaceToTarget();
  role->SetSequentState(kFirstOwnSkill, {true});
}

// --- Ways

// The character stops one unit before the other, who turns to him. At the same place, he stays.
void CharacterOperation::MoveToCharacter() {
  Character *mover = GetCharacter(), *goal = GetAimCharacter();
  if (!mover || !goal) return;
  const Vec3 place = goal->object().position();
  // The normalized difference is a step of length 1 from the goal back towards the mover. With the
  // mover at x = 2 and the goal at x = 10 it is -1, and the mover stops at x = 9.
  Move(*mover, place + (mover->object().position() - place).Normalized(), *this);
  if (auto* host = dynamic_cast<RoleCharacter*>(goal)) host->FaceToRole(mover);
}

void CharacterOperation::MoveToPos() {
  Character* mover = Target(*this);
  if (!mover) return;
  // Starts from where the mover is, so an ignored axis, and always z, keeps its value.
  Vec3 target = mover->object().position();
  if (!ignoreX) target.x = MoveVector.x;
  if (!ignoreY) target.y = MoveVector.y;
  // The running time follows MoveTime for every uniform move, even if the character walks or runs
  // a path. For an instant move it stays as it was.
  if (moveMode == EMoveMode::匀速) RunTime = MoveTime;
  Move(*mover, target, *this);
}

void CharacterOperation::MoveByPos() {
  Character* mover = GetCharacter();
  if (!mover) return;
  if (moveMode == EMoveMode::匀速) RunTime = MoveTime;
  // MoveVector is a distance here, and the flags work the other way round from MoveToPos: an axis
  // counts only when it is set. From x = 5 with MoveVector.x = 3, the target is 8 with setX and 5
  // without.
  Move(*mover, mover->object().position() + Vec3{setX ? MoveVector.x : 0, setY ? MoveVector.y : 0, 0}, *this);
}

}  // namespace QV
