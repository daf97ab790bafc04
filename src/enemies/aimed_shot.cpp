#include "enemies/aimed_shot.h"

#include "actors/role_character.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {
// Length of the line: per unit of distance, and the minimum.
constexpr float kLengthPerUnit = 0.055f, kMinLength = 0.05f;
constexpr int kLineOrder = -60;
}  // namespace

void EnemyStateAimedShot::Aim() {
  const auto target = roleCharacter->GetTargetPos();
  if (!target) return;
  const Vec3 place = roleCharacter->object().position();
  attackAngle = roleCharacter->GetTargetAngle();
  if (!indicatorGo) {
    indicatorGo = ShowAt(GoCacheService::Instance()->GetShootingIndicator(), place);
    roleCharacter->SetSpriteOrder(indicatorGo.get(), kLineOrder);
  }
  if (indicatorGo) {
    indicatorGo->SetPosition(place);
    indicatorGo->SetLocalRotation(Quat::AboutZ(attackAngle - 90));
    indicatorGo->SetLocalScale({1, Distance(place, *target) * kLengthPerUnit + kMinLength, 1});
  }
  // Does not restart the clip: a moving target would delay the shot forever.
  roleCharacter->ChangeStateDirection(attackAngle, false);
}

void EnemyStateAimedShot::ClearIndicator() { PutAway(indicatorGo); }

void EnemyStateAimedShot::OnStop() {
  EnemyStateSkill::OnStop();
  ClearIndicator();
}

}  // namespace QV
