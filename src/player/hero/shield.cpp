// The shield: raised while the button is held; releasing the button fires it and lowers it. It needs no bullets.
#include "actors/character_model.h"
#include "data/config/qv_config.h"
#include "data/tables/items.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/hero/shooting.h"

namespace QV {

namespace {
constexpr int kRaise = 22, kGuard = 23, kTakeHit = 24, kFire = 25, kLower = 26;  // actions
}

class VadStateShield : public VadStateAim {
 public:
  // Shows the effect of the shot.
  bool HandleHit() override {
    const Object* model = hero->characterModel ? &hero->characterModel->object() : hero->modelParent.get();
    const Object* muzzle = model ? model->Find("辅助位置") : nullptr;
    ShowAt(GoCacheService::Instance()->GetShootingEffectShield(),
           (muzzle ? *muzzle : hero->object()).position(), attackAngle);
    return false;
  }

  void AimMotion(bool motionEnd) override {
    VadStateAim::AimMotion(motionEnd);
    HoldAim(kGuard, motionEnd);
  }

  void DrawMotion() override { PlayAction(kRaise); }

  void AimTarget(bool active) override {
    if (!active) {
      finishShooting = true;
      return PlayAction(kLower);
    }
    if (std::exchange(initAim, true)) return;
    FaceTarget();
    DrawMotion();
  }

  void AimShooting() override {
    if (!AllowShooting()) return;
    if (!std::exchange(initAim, true)) FaceTarget();
    finishShooting = true;  // the clip of the shot continues with the one that lowers the shield
    ShootingMotion(kFire);
    const auto targets = hero->RayBoxAtk(Shot().attackRangeA, Shot().attackRangeB, attackAngle);
    hero->AttackHarm(targets, {.attackBuff = (equipTable ? equipTable->attackBuff : 0) + Shot().attackBuff,
                               .beAttackedMove = Shot().beAttackedMove,
                               .effectType = EBeAttackEffect::锁链});
  }

  // Always true; scripts may replace it.
  bool AllowShooting() { return true; }

  void BeAttacked() override {
    if (firstAimFinished && !finishShooting) PlayAction(kTakeHit);
  }

 private:
  // Called when the shield is raised, or fired without being raised.
  void FaceTarget() {
    const Seen seen = SeenTarget(*hero);
    if (const auto place = seen.enemy ? hero->GetTargetPos() : seen.place) TurnTo(*place);
  }
};

std::unique_ptr<StateSequent> Shield() { return std::make_unique<VadStateShield>(); }

}  // namespace QV
