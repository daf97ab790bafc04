#include "actors/ai/behaviours.h"

#include "actors/role_character.h"
#include "data/enums/states.h"
#include "data/tables/table_service.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kNoPathTime = -3;  // timeCount after a failed path search: three seconds more until the next
constexpr float kEludeDistance = 2;
// The value table's unit of distance, and what is added to its distances.
constexpr float kFollowUnit = 0.275f, kFollowExtra = 4;

Vec3 Rotate(Vec3 direction, float degrees) { return Quat::AboutZ(degrees) * direction; }

}  // namespace

std::vector<Vec3> PathTo(const RoleCharacter& role, Vec3 place, bool checkCellLine) {
  MapMgr* map = GameFacade::GetMapMgr();
  if (!map) return {};
  return map->GetPathLine(&role, place, checkCellLine).value_or(std::vector<Vec3>{});
}

// --- AINear

void AINear::OnStart() {
  timeCount = 1;
  closeFlag = false;
}

void AINear::MyUpdate() {
  AIBehaviour::MyUpdate();
  if (timeCount < interval) return;
  timeCount = 0;
  std::optional<Vec3> goal;
  if (aiType == EAIPolicyType::支援 && aiRole->SupportTarget)
    goal = aiRole->SupportTarget->object().position();
  if (aiType == EAIPolicyType::攻击) goal = aiRole->GetTargetPos();
  if (goal && !closeFlag) HandleNear(*goal);
  if (goal && !closeFlag) return;
  aiRole->ChangeATKTarget(nullptr, true, true);
  aiRole->SetAI(EAIBehaviour::静止);
}

void AINear::HandleNear(Vec3 targetPos) {
  if (Distance(aiRole->object().position(), targetPos) <= aiRole->Reach()) return aiRole->StopMoving();
  const auto path = PathTo(*aiRole, targetPos, true);
  if (!path.empty()) return aiRole->StartRunning(path);
  timeCount = kNoPathTime;
  closeFlag = true;
}

void ProtectAINear::HandleNear(Vec3 targetPos) {
  const Vec3 self = aiRole->object().position();
  const Enemy* enemy = EnemyService::Instance()->GetNearestEnemy(targetPos);
  const Vec3 threat = enemy ? enemy->object().position() : self;
  const float distance = Distance(threat, targetPos), reach = aiRole->Reach();
  const float guard = distance > reach ? reach : distance - 0.5f;
  const Vec3 post = targetPos + (threat - targetPos).Normalized() * guard;
  aiRole->StartRunning(PathTo(*aiRole, post, false));
  if (Distance(self, post) >= 0.1f) return;
  aiRole->FaceToTarget();
  aiRole->StopMoving();
}

// --- AIElude

void AIElude::MyUpdate() {
  if (!aiRole->ATKTarget) return;
  if (aiRole->sequentState != ERoleState::奔跑) {
    const float toTarget = aiRole->GetTargetAngle();
    for (float more = 0; more <= 225; more += 45) {
      const float angle = toTarget > 0 ? toTarget - 90 - more : toTarget + 90 + more;
      const Vec3 place = QVGraphic::GetAnglePosOfDistance(aiRole->object().position(), angle, kEludeDistance);
      const auto path = PathTo(*aiRole, place, false);
      if (path.empty()) continue;
      aiRole->StartRunning(path);
      break;
    }
  }
  SwitchBehaviour(EAIBehaviour::战斗);
}

void AIElude::OnEnd() { timeCount = 0; }

// --- AIFollow

float AIFollow::StartDistance() {
  return (TableService::Instance()->GetFollowDetectDistance() + kFollowExtra) * kFollowUnit;
}

void AIFollow::OnInit() {
  followStart = StartDistance();
  followStop = (TableService::Instance()->GetFollowDistance() + kFollowExtra) * kFollowUnit;
}

void AIFollow::MyUpdate() {
  pathTimer += kFixedStep;
  if (pathTimer <= moveInterval) return;
  pathTimer = 0;
  Follow(aiRole->followRole.get());
}

void AIFollow::Follow(Character* aimCharacter) {
  if (!aimCharacter) return;
  const Vec3 self = aiRole->object().position(), aim = aimCharacter->object().position();
  const float distance = Distance(self, aim);
  if (distance < followStop) return aiRole->StopMoving();
  if (distance <= followStart) return;
  const auto path = PathTo(*aiRole, MoveToward(aim, self, 2 * aiRole->GetColliderRadius(false)), true);
  if (path.empty()) pathTimer = -pathWaiting;
  aiRole->StartRunning(path);
}

// --- AIStatic

void AIStatic::MyUpdate() {
  AIBehaviour::MyUpdate();
  if (timeCount < 1) return;
  aiRole->FaceToTarget();
  timeCount = 0;
}

// --- AIConfront

void AIConfront::OnInit() { keepDistance = aiRole->Reach() - 0.2f; }

void AIConfront::OnStart() {
  AIBehaviour::OnStart();
  timeCount = timeInterval;
}

void AIConfront::MyUpdate() {
  AIBehaviour::MyUpdate();
  if (timeCount <= timeInterval) return;
  timeCount = 0;
  const auto target = aiRole->GetTargetPos();
  if (!target) return;
  const Vec3 self = aiRole->object().position();
  const float distance = Distance(self, *target);
  if (distance >= keepDistance) {
    aiRole->FaceToTarget();
    aiRole->StopMoving();
    return aiRole->SetAI(EAIBehaviour::静止);
  }
  const Vec3 away = -aiRole->Towards(*target);
  const Vec3 aside = Rotate(away, Random(0, 100) < 50 ? 90 : -90);
  const float radius = aiRole->GetColliderRadius(false);
  const Vec3 place = self + away * (keepDistance - distance) + aside * (Random(0, 3) * 2 * radius);
  const auto path = PathTo(*aiRole, place, true);
  if (path.empty())
    timeCount = kNoPathTime;
  else
    aiRole->StartBacking(path);
}

// --- AIPosition

void AIPosition::OnStart() {
  AIBehaviour::OnStart();
  runningTime = 0;
  runningFlag = false;
  Running();
}

void AIPosition::Running() {
  const auto target = aiRole->GetTargetPos();
  if (!target) return;
  const Vec3 self = aiRole->object().position(), away = -aiRole->Towards(*target);
  const float turn = -75 + 30 * Random(0, 6);
  const bool inside = Distance(self, *target) < aiRole->GetColliderRadius(false);
  // The far side is only tried when the role overlaps its target.
  for (const float side : {0.0f, 180.0f}) {
    const Vec3 place = *target + Rotate(away, turn + side) * (aiRole->Reach() - 0.1f);
    const auto path = PathTo(*aiRole, place, true);
    runningFlag = !path.empty();
    if (runningFlag) return aiRole->StartRunning(path);
    if (!inside) return;
  }
}

void AIPosition::MyUpdate() {
  AIBehaviour::MyUpdate();
  runningTime += kFixedStep;
  if (runningTime > runningInterval) return aiRole->SetAI(EAIBehaviour::静止);
  if (runningFlag && aiRole->sequentState == ERoleState::闲置) aiRole->FaceToTarget();
}

}  // namespace QV
