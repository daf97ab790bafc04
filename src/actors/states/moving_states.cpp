/*
 * Moves a role by one fixed step at a time, either along its stored path or by the stick. A path
 * has precedence: the stick is read only when HandlePathMove finds nothing left to walk and the
 * role's state has not changed meanwhile. The path and its index belong to the role, and OnStop
 * clears both, so code that may cause a state change compares stateChanges before it uses them
 * again. The step counter is shared by both ways of moving.
 */
#include "actors/states/moving_states.h"

#include "actors/character_model.h"
#include "actors/role_character.h"
#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/enums/rooms.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "fx/scene_camera_mgr.h"
#include "player/player_service.h"
#include "story/host/event_mgr.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kArrivalDistance = 0.1f;
constexpr float kSideStep = 0.8f;
constexpr int kStepsPerEvent = 5;

constexpr std::uint32_t kFootsteps = 100, kSandFootsteps = 115;  // audio ids

}  // namespace

void StateMoving::Init(RoleCharacter& character, ERoleState roleState) {
  StateSequent::Init(character, roleState);
  // Running gets the role's full speed and the other states half of it: 3 gives 1.5. It is read in
  // Init, not at each start.
  moveSpeed = character.GetMoveSpeed() * (roleState == ERoleState::奔跑 ? 1 : 0.5f);
}

void StateMoving::MyUpdate() {
  const std::uint32_t change = roleCharacter->stateChanges();
  StateSequent::MyUpdate();
  const float way = currentState == ERoleState::倒退 ? -1 : 1;
  if (CharacterModel* model = roleCharacter->characterModel.get()) model->Walk(way * moveSpeed);
  // If the path step led to another state, this one must not move the role by the stick as well.
  if (HandlePathMove() || roleCharacter->stateChanges() != change) return;
  if (roleCharacter->allowControl)
    HandleInputMove(moveSpeed);
  else
    Idle();
}

void StateMoving::OnStop() {
  StateSequent::OnStop();
  if (roleCharacter->characterModel) roleCharacter->characterModel->Walk(0);
  roleCharacter->pathPoints.clear();
  roleCharacter->pathIndex = 0;
  roleCharacter->TriggerCollider(false);
}

void StateMoving::UpdateDirection(Vec3 targetPos) {
  const float away = currentState == ERoleState::倒退 ? 180 : 0;
  roleCharacter->UpdateMoveDirection(targetPos, away);
}

bool StateMoving::CountStep() {
  // The count restarts at 1 after an event, so from a new state the events fall on calls 6, 11, 16
  // and so on.
  const bool due = calculateCount >= kStepsPerEvent;
  if (due) calculateCount = 0;
  ++calculateCount;
  return due;
}

// --- Along a path

bool StateMoving::HandlePathMove() {
  RoleCharacter& role = *roleCharacter;
  const auto& path = role.pathPoints;
  const auto atEnd = [&] { return role.pathIndex >= static_cast<int>(path.size()); };
  if (atEnd()) return false;

  const Vec3 place = role.object().position();
  // A path may begin where the role already stands. That point is skipped, and if nothing follows
  // it the walk ends here.
  if (path[role.pathIndex] == place) ++role.pathIndex;
  if (atEnd()) {
    Idle();
    return false;
  }

  const std::uint32_t change = role.stateChanges();
  const Vec3 point = path[role.pathIndex];
  UpdateDirection(point);
  // Turning may have led to another state, whose start empties the path through OnStop. True keeps
  // the caller from going on to the stick.
  if (role.stateChanges() != change) return true;
  if (Distance(place, point) < kArrivalDistance) {
    role.object().SetPosition(point);
    ++role.pathIndex;
    if (atEnd())
      Idle();
    else
      UpdateDirection(path[role.pathIndex]);
  } else {
    const Vec3 next = MoveToward(place, point, moveSpeed * kFixedStep);
    // A detour replaces the current path point, so the role stays in place for this step and heads
    // for the new point in the next.
    if (!PathDetour(place, next)) {
      PlayEffectSound();
      PathMove(place, next);
    }
  }
  if (CountStep()) role.Run(HandlePathEvent());
  return true;
}

void StateMoving::PathMove(Vec3 currentPos, Vec3 nextPos) {
  // While an event runs, the map's blocks do not stop the role, and PathDetour leaves the path as
  // it is.
  if (!AnyEventRuns() && QVGraphic::CheckMapRangeBlock(roleCharacter, currentPos, nextPos))
    Idle();
  else
    roleCharacter->object().SetPosition(nextPos);
}

bool StateMoving::PathDetour(Vec3 currentPos, Vec3 nextPos) {
  if (AnyEventRuns()) return false;
  const auto other = QVGraphic::CheckRoleBlock(roleCharacter, nextPos);
  if (!other || !other->collider) return false;

  const Vec2 toOther = other->point - currentPos.XY();
  const auto* character = other->collider->object().InParents<Character>();
  const float radii =
      roleCharacter->GetColliderRadius(false) + (character ? character->GetColliderRadius(false) : 0);
  // Only somebody farther away than both radii together is walked round. With radii of 0.4 and
  // 0.5, a hit point 0.8 away causes no detour.
  if (toOther.Length() <= radii) return false;

  const Vec2 way = toOther.Normalized();
  // This is a quarter turn to the left of the way to the other: for (1, 0) the role steps aside by
  // (0, 0.8).
  const Vec3 aside = currentPos + Vec3{-way.y, way.x} * kSideStep;
  if (QVGraphic::CheckMapRangeBlock(roleCharacter, currentPos, aside)) return false;
  roleCharacter->pathPoints[roleCharacter->pathIndex] = aside;
  return true;
}

Routine StateMoving::HandlePathEvent() { co_return; }

// --- By the stick

float StateMoving::MoveAngle(float stick) {
  constexpr float kAngles[] = {0, 30, 90, 150, 180, 210, 270, 330, 0};
  const float angle = stick < 0 ? stick + 360 : stick;
  // The sectors are 45° wide and centred on the eight directions. A stick at 50 gives 0.61,
  // rounded up to index 1, so 30°; at 350 it gives 7.28, so index 8, which is 0° again.
  return kAngles[static_cast<int>(std::clamp(std::ceil((angle - 22.5f) / 45), 0.0f, 8.0f))];
}

// An empty result keeps a resting stick apart from angle 0, which is a direction of its own.
std::optional<float> StateMoving::SteeredAngle() {
  const float h = InputService::GetMoveH(), v = InputService::GetMoveV();
  if (std::max(std::abs(h), std::abs(v)) <= QVConfig::JoystickThreashold) return {};
  return MoveAngle(QVGraphic::JoystickAxisAngle(h, v));
}

void StateMoving::HandleInputMove(float speed) {
  if (StoppedTime::IsChangingPlaces() || InputService::DisablePlayerInput()) return Idle();
  const auto angle = SteeredAngle();
  if (!angle) return Idle();
  const Vec3 next = roleCharacter->object().position() + Vec3(Direction(*angle) * speed * kFixedStep);
  const SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  // A step that would leave the camera's view is dropped together with its turn, but the state
  // goes on.
  if (!camera || camera->IsInView(next)) {
    roleCharacter->ChangeStateDirection(*angle, true);
    PlayEffectSound();
    roleCharacter->object().SetPosition(next);
  }
  if (CountStep()) roleCharacter->Run(HandleInputEvent());
}

Routine StateMoving::HandleInputEvent() { co_return; }

// --- StateRunning

void StateRunning::InitEffectSound() {
  const int id = roleCharacter->CharacterId();
  if (QVHelper::IsPlayer(id) || QVHelper::IsNpc(id)) {
    const EGameMap map = MapMgr::nowMapId;
    const bool sand = map == EGameMap::海滩 || map == EGameMap::墓地 || map == EGameMap::海滩战斗场景 ||
                      map == EGameMap::墓地战斗场景;
    effectSoundId = sand ? kSandFootsteps : kFootsteps;
  }
  // The base creates the sound from the id, so the id must be set first. Roles that are neither
  // player nor NPC keep the id they had.
  StateSequent::InitEffectSound();
}

Routine StateRunning::HandlePathEvent() {
  if (!effectSound) co_return;
  effectVolumnOffset = 1;
  const RoleCharacter* listener = PlayerService::Instance()->characterControlled.get();
  if (!listener || listener == roleCharacter) co_return;
  const float distance = Distance(listener->object().position(), roleCharacter->object().position());
  // A listener 2.5 away hears half the volume, and one at exactly 1 the full volume.
  // PlayEffectSound applies the offset when it resumes the loop.
  effectVolumnOffset = distance > 3 ? 0.3f : distance > 2 ? 0.5f : distance > 1 ? 0.7f : 1;
}

}  // namespace QV
