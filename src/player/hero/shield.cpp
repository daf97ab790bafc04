#include "player/hero/shield.h"

#include "actors/character_model.h"
#include "data/config/qv_config.h"
#include "data/tables/items.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"

namespace QV {

namespace {
constexpr int kRaise = 22, kGuard = 23, kStruck = 24, kFire = 25, kLower = 26;  // actions
}

void VadStateShield::DrawMotion() {
  PATCHABLE(VadStateShield::DrawMotion);
  PlayAction(kRaise);
}

void VadStateShield::AimMotion(bool motionEnd) {
  PATCHABLE(VadStateShield::AimMotion, motionEnd);
  VadStateAim::AimMotion(motionEnd);
  HoldAim(kGuard, motionEnd);
}

void VadStateShield::BeAttacked() {
  PATCHABLE(VadStateShield::BeAttacked);
  if (firstAimFinished && !finishShooting) PlayAction(kStruck);
}

void VadStateShield::AimTarget(bool active) {
  PATCHABLE(VadStateShield::AimTarget, active);
  if (!active) {
    finishShooting = true;
    return PlayAction(kLower);
  }
  if (std::exchange(initAim, true)) return;
  FaceTarget();
  DrawMotion();
}

void VadStateShield::FaceTarget() {
  PATCHABLE(VadStateShield::FaceTarget);
  const Seen seen = SeenTarget(*hero);
  if (const auto place = seen.enemy ? hero->GetTargetPos() : seen.place) TurnTo(*place);
}

void VadStateShield::AimShooting() {
  PATCHABLE(VadStateShield::AimShooting);
  if (!std::exchange(initAim, true)) FaceTarget();
  finishShooting = true;  // the clip of the shot leads to the one that lowers it
  ShootingMotion(kFire);
  const auto targets = hero->RayBoxAtk(Shot().attackRangeA, Shot().attackRangeB, attackAngle);
  hero->AttackHarm(targets, {.attackBuff = (equipTable ? equipTable->attackBuff : 0) + Shot().attackBuff,
                             .beAttackedMove = Shot().beAttackedMove,
                             .effectType = EBeAttackEffect::锁链});
}

bool VadStateShield::HandleHit() {
  PATCHABLE(VadStateShield::HandleHit);
  const Object* model = hero->characterModel ? &hero->characterModel->object() : hero->modelParent.get();
  const Object* muzzle = QVHelper::FindChildNode(model, "辅助位置");
  ShowAt(GoCacheService::Instance()->GetShootingEffectShield(),
         (muzzle ? *muzzle : hero->object()).position(), attackAngle);
  return false;
}

}  // namespace QV
