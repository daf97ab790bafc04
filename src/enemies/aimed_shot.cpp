#include "enemies/aimed_shot.h"

#include "actors/role_character.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {
// Length of the line: per unit of distance, and the minimum.
constexpr float kLength = 0.055f, kLeast = 0.05f;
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
  constexpr bool kBeginsAnew = false;  // restarting the clip would let a moving target delay the shot forever
  roleCharacter->ChangeStateDirection(attackAngle, kBeginsAnew);
}

void EnemyStateAimedShot::ClearIndicator() { PutAway(indicatorGo); }

void EnemyStateAimedShot::OnStop() {
  EnemyStateSkill::OnStop();
  ClearIndicator();
}

}  // namespace QV
