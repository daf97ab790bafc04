// RoleCharacter: facing, moving and choosing targets.
#include "actors/character_model.h"
#include "actors/role_character.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "story/dialogue/dialogue_mgr.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kSamePlaceDistance = 1e-5f;
// Seconds; units a second, for each unit of distance.
constexpr float kPushSeconds = 0.3f, kPushSpeed = 2.5f;

bool IsRightward(EDirection direction) {
  return direction == EDirection::下右 || direction == EDirection::向右 || direction == EDirection::上右;
}

// True for what a dodge does not pass: the map's walls, and everything on the layers of obstacles.
bool IsObstacle(const Collider& collider) {
  static const std::uint32_t kObstacles = LayerMask("Collision") | LayerMask("Water");
  const Object& object = collider.object();
  return kObstacles >> object.layer & 1 || (!collider.trigger() && object.tag == "Map");
}

std::optional<Hit> FirstObstacle(Vec2 from, Vec2 to) {
  const auto hits = CastSegment(from, to, {.test = IsObstacle});
  return hits.empty() ? std::nullopt : std::optional(hits.front());
}

std::string NameOf(const Character* character) { return character ? character->object().name : "null"; }

}  // namespace

// --- Facing

bool RoleCharacter::SetDirection(EDirection direction) {
  if (direction == EDirection::None || direction == currentDirection) return false;
  currentDirection = direction;
  if (QVConfig::showDebug) Log("设置默认方向：" + nameOf(direction));
  ChangeDirection(direction);
  return true;
}

void RoleCharacter::ChangeDirection(EDirection direction) {
  const bool upOrDown = direction == EDirection::向上 || direction == EDirection::向下;
  if (!upOrDown || !characterModel || !characterModel->oneView)
    directionX = IsRightward(direction) ? -1 : 1;  // models are drawn looking to the left
  if (!characterModel) return;
  const float size = characterModel->modelScale;
  characterModel->object().SetLocalScale({directionX * size, size, size});
}

void RoleCharacter::ChangeStateDirection(float angle, bool executeMotion) {
  const float whole = std::fmod(angle + 360, 360.0f);
  ChangeStateDirection(whole <= 90    ? EDirection::上右
                       : whole <= 180 ? EDirection::上左
                       : whole <= 270 ? EDirection::下左
                                      : EDirection::下右,
                       executeMotion);
}

void RoleCharacter::ChangeStateDirection(EDirection direction, bool executeMotion) {
  if (SetDirection(direction) && executeMotion && sequentStateHandler) sequentStateHandler->OnMotion();
}

void RoleCharacter::UpdateMoveDirection(Vec3 target, float angleOffset) {
  ChangeStateDirection(AngleOf(Towards(target).XY()) + angleOffset, IsFree());
  moveTarget = target;
}

void RoleCharacter::FaceToTarget() {
  if (modelPosture != EModelPosture::站立 || sequentState == ERoleState::冰冻) return;
  if (const auto place = GetTargetPos()) UpdateMoveDirection(*place);
}

void RoleCharacter::FaceToRole(const Character* role) {
  if (role && modelPosture == EModelPosture::站立) UpdateMoveDirection(role->object().position());
}

float RoleCharacter::GetDefaultAngle() const {
  constexpr float kAngles[] = {-1, 90, 150, 180, 210, 270, 330, 0, 30};
  return OfFacing(currentDirection, kAngles);
}

// --- Others

float RoleCharacter::GetTargetAngle(const Object* target) const {
  if (!target && ATKTarget) target = &ATKTarget->object();
  if (!target && SupportTarget) target = &SupportTarget->object();
  if (!target) return GetDefaultAngle();
  return AngleOf(Towards(target->position()).XY());
}

std::optional<Vec3> RoleCharacter::GetTargetPos() const {
  if (!ATKTarget) return {};
  return ATKTarget->GetColliderPos();
}

int RoleCharacter::GetTargetRoleId() const { return ATKTarget ? ATKTarget->CharacterId() : 0; }

bool RoleCharacter::ChangeATKTarget(Character* newTarget, bool checkPath, bool checkCell) {
  if (newTarget == ATKTarget.get()) return false;
  bool reachable = true;
  if (newTarget) {
    const Vec3 place = newTarget->object().position();
    MapMgr* map = GameFacade::GetMapMgr();
    reachable = !checkPath || (map && map->GetPathLine(this, place, checkCell));
    if (reachable)
      UpdateMoveDirection(place);
    else
      Log("没有路由，" + CharacterName() + "切换攻击目标失败", LogType::Warning);
    DialogueMgr* words = GameFacade::GetDialogueMgr();
    if (words && QVHelper::IsTimeSoul(CharacterId()) && GetHpRate() > QVConfig::diruHpLevelYellow)
      words->HitMurmurCondition(EMurmurOpenType::迪鲁切换攻击目标);
  }
  if (reachable) {
    ATKTarget = newTarget;
    Log("切换攻击目标：" + NameOf(newTarget));
  }
  if (aiPolicy) aiPolicy->changeTargetInterval = 0;
  return reachable;
}

void RoleCharacter::ChangeSupportTarget(Character* target) {
  if (target == SupportTarget.get()) return;
  SupportTarget = target;
  Log("切换支援目标：" + NameOf(target));
  if (aiPolicy) aiPolicy->changeTargetInterval = 0;
}

void RoleCharacter::SetFollow(int followCharacter) {
  MapMgr* map = GameFacade::GetMapMgr();
  followRole = followCharacter && map ? map->FoundCharacter(followCharacter) : nullptr;
  if (followRole) SetAI(EAIBehaviour::跟随);
}

// --- Moving

void RoleCharacter::StartIdle(EDirection direction) {
  SetDirection(direction);
  if (sequentState == ERoleState::闲置 && sequentStateHandler)
    sequentStateHandler->OnMotion();
  else
    SetSequentState(ERoleState::闲置);
}

void RoleCharacter::StartPath(std::vector<Vec3> points, ERoleState state) {
  if (points.empty()) return Log("没有找到合适的路径", LogType::Warning);
  SetSequentState(state);  // first: the end of another walk clears the path
  if (sequentState != state) return;
  pathIndex = 0;
  pathTarget = points.back();
  pathPoints = std::move(points);
  TriggerCollider(true);
}

void RoleCharacter::StartWalking(const std::vector<Vec3>& points) { StartPath(points, ERoleState::行走); }

void RoleCharacter::StartRunning(const std::vector<Vec3>& points) { StartPath(points, ERoleState::奔跑); }

void RoleCharacter::StartBacking(const std::vector<Vec3>& points) { StartPath(points, ERoleState::倒退); }

void RoleCharacter::StopMoving() {
  if (IsMoving()) SetSequentState(ERoleState::闲置);
}

void RoleCharacter::PhysicMove(Vec3 directionMove, float moveDistance, bool roleBlock,
                               PhysicMoveType physicMoveType) {
  if (CanBeMoved()) Run(Push(directionMove, moveDistance, roleBlock, physicMoveType));
}

Routine RoleCharacter::Push(Vec3 direction, float distance, bool roleBlock, PhysicMoveType kind) {
  for (float time = 0; time <= kPushSeconds; time += FrameTime()) {
    const float left = 1 - time / kPushSeconds;
    const float share = kind == PhysicMoveType::击打后退 ? left * left : 1 - left * left;
    const Vec3 place = object().position();
    const Vec3 next = place + direction * (share * kPushSpeed * distance * FrameTime());
    const bool blocked = roleBlock ? QVGraphic::CheckAllBlock(this, place, next)
                                   : QVGraphic::CheckMapRangeBlock(this, place, next);
    if (blocked) co_return;
    object().SetPosition(next);
    co_await NextFrame{};
  }
}

Vec3 RoleCharacter::BeforeCollder(float angle, float Length) const {
  const Vec3 place = object().position();
  const Vec2 way = Direction(angle);
  const Vec3 free = place + Vec3(way * Length);

  const auto near = FirstObstacle(place.XY(), free.XY());
  if (!near) return free;
  const Vec3 before = place + Vec3(way * std::max(near->distance - LENTH, 0.0f));
  if (near->collider->object().tag == "Map") return before;

  // Thin obstacles are passed: a cast back from behind one finds its far side.
  const Vec2 behind = near->point + way * LENTH2;
  const auto far = FirstObstacle(behind, behind - way * Length);
  if (!far) return free;
  const Object& other = far->collider->object();
  const auto same = [](Vec2 a, Vec2 b) { return Distance(a, b) < kSamePlaceDistance; };
  const bool thick = other.tag == "Map" || other.name != near->collider->object().name ||
                     same(far->point, near->point) || same(far->point, behind) ||
                     Distance(place.XY(), far->point) > Length;
  return thick ? before : Vec3(far->point + way * LENTH, place.z);
}

}  // namespace QV
