#include "enemies/aimed_shot.h"

#include "actors/role_character.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {
constexpr float kLength = 0.055f, kLeast = 0.05f;  // of the line, a unit of the way and without any
constexpr int kUnderRole = -60;
}  // namespace

void EnemyStateAimedShot::Aim() {
  PATCHABLE(EnemyStateAimedShot::Aim);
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

void EnemyStateAimedShot::ClearIndicator() {
  PATCHABLE(EnemyStateAimedShot::ClearIndicator);
  if (const Ref<Object> shown = std::exchange(indicatorGo, nullptr)) shown->SetActive(false);
}

void EnemyStateAimedShot::OnStop() {
  PATCHABLE(EnemyStateAimedShot::OnStop);
  EnemyStateSkill::OnStop();
  ClearIndicator();
}

// --- The crossbow

void GangsterArrowStateSkill1::OnStart() {
  PATCHABLE(GangsterArrowStateSkill1::OnStart);
  EnemyStateAimedShot::OnStart();
  aims = true;
}

void GangsterArrowStateSkill1::MyUpdate() {
  PATCHABLE(GangsterArrowStateSkill1::MyUpdate);
  EnemyStateAimedShot::MyUpdate();
  if (aims) Aim();
}

void GangsterArrowStateSkill1::OnClipEvent(std::string_view name, const Value& argument) {
  PATCHABLE(GangsterArrowStateSkill1::OnClipEvent, name, argument);
  if (name == "GangsterArrow") ShootArrow(argument.As<float>());
}

void GangsterArrowStateSkill1::ShootArrow(float offsetAngle) {
  PATCHABLE(GangsterArrowStateSkill1::ShootArrow, offsetAngle);
  aims = false;
  ClearIndicator();
  Shoot(GoCacheService::Instance()->GetGangsterArrow(), PartPlace("箭"), attackAngle + offsetAngle,
        FixedHarm());
}

}  // namespace QV
