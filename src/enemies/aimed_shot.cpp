#include "enemies/aimed_shot.h"

#include "actors/role_character.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {
constexpr float kLength = 0.055f, kLeast = 0.05f;  // of the line, a unit of the way and without any
constexpr int kUnderRole = -60;
}  // namespace

void EnemyStateAimedShot::Aim() {
  const auto target = roleCharacter->GetTargetPos();
  if (!target) return;
  const Vec3 place = roleCharacter->object().position();
  attackAngle = roleCharacter->GetTargetAngle();
  if (!indicatorGo) {
    indicatorGo = ShowAt(GoCacheService::Instance()->GetShootingIndicator(), place);
    roleCharacter->SetSpriteOrder(indicatorGo.get(), kUnderRole);
  }
  if (indicatorGo) {
    indicatorGo->SetPosition(place);
    indicatorGo->SetLocalRotation(Quat::AboutZ(attackAngle - 90));
    indicatorGo->SetLocalScale({1, Distance(place, *target) * kLength + kLeast, 1});
  }
  constexpr bool kBeginsAnew = false;  // the clip: who runs around it would never be shot at
  roleCharacter->ChangeStateDirection(attackAngle, kBeginsAnew);
}

void EnemyStateAimedShot::ClearIndicator() { PutAway(indicatorGo); }

void EnemyStateAimedShot::OnStop() {
  EnemyStateSkill::OnStop();
  ClearIndicator();
}

}  // namespace QV
