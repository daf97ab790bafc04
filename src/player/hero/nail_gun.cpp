// The nail gun: X turns the hero to the nearest enemy, or to the pointer, and shoots there; holding X keeps firing.
#include "actors/states/moving_states.h"
#include "app/audio/audio_system.h"
#include "app/input/input_service.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/head_words.h"
#include "data/enums/states.h"
#include "data/tables/items.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/hero/shooting.h"

namespace QV {

namespace {

constexpr int kDrawGun = 11, kAimGun = 12, kFireGun = 13, kPutGunAway = 14;  // actions
constexpr float kShotSeconds = 2 / QVConfig::FrameRate, kTopUpSeconds = 6 / QVConfig::FrameRate;
constexpr std::uint32_t kNailSound = 118;
constexpr float kShake = 0.1f;
constexpr float kNearDistance = 2, kNearBuff = 0.5f;  // units; nearer enemies take more harm

}  // namespace

class VadStateNailGun : public VadStateShooting {
 public:
  bool finishShooting = false;     // the gun was put away after the last shot
  bool hasMotionShooting = false;  // the first shot was fired

  void OnStart() override {
    VadStateShooting::OnStart();
    finishShooting = hasMotionShooting = false;
    timeCount = -kShotSeconds;
  }

  void OnMotion() override {
    if (hasMotionShooting) return;  // he has only turned
    if (lastState != ERoleState::奔跑) return PlayAction(kDrawGun);
    timeCount = 0;
    DirectShooting(true);
  }

  void MyUpdate() override {
    VadStateShooting::MyUpdate();
    if (timeCount <= Shot().cooldownDuration) return;
    if (!std::exchange(finishShooting, true)) PlayAction(kPutGunAway);
    if (!hero->allowControl || InputService::DisablePlayerInput()) return;
    if (StateMoving::SteeredAngle().has_value()) hero->SetSequentState(ERoleState::奔跑);
  }

  void OnStop() override {
    VadStateShooting::OnStop();
    TopUp(kTopUpSeconds);
  }

  void AimMotion(bool motionEnd) override {
    VadStateShooting::AimMotion(motionEnd);
    HoldAim(kAimGun, false);
  }

  void DirectShooting(bool motionShooting) override {
    if (motionShooting)
      hasMotionShooting = true;
    else if (!hasMotionShooting || timeCount < 0)
      return;
    if (QVConfig::handlerActive || QVConfig::IsTouchMode())
      FaceNearestEnemy(false, false);
    else
      hero->UpdateMoveDirection(QVConfig::GetMouseWordPos());
    attackAngle = hero->GetDefaultAngle();
    if (CheckBullet(1)) Fire();
  }

 private:
  void Fire() {
    finishShooting = false;
    timeCount = -kShotSeconds;
    ShootingMotion(kFireGun);
    ConsumeBullet(Shot().bulletConsume);
    HandleChart(false);
    PlayEffect(kNailSound);
    MuzzleFlash(GoCacheService::Instance()->GetShootingEffectGun(), *hero, "nailGun");
    hero->HeadWord(EHeadWord::突);
    const auto targets = hero->RayGroupAtkRange(Shot(), attackAngle, 0);
    if (!targets.empty()) Harm(targets);
  }

  void Harm(const std::vector<Character*>& targets) {
    const auto made = hero->GetStrengthenBasic();
    AttackParam attack{.attackBuff = AttackBonus("钉枪", made ? made->AtkBuff : 0),
                       .beAttackedMove = Shot().beAttackedMove,
                       .effectType = EBeAttackEffect::钉枪,
                       .distanceBuff = kNearBuff,
                       .distance = kNearDistance};
    attack.SetCrit(made ? made->CritRate : 0, equipTable ? equipTable->critDamage : 0, 0);
    HarmAndShake(*hero, targets, attack, kShake);
  }
};

std::unique_ptr<StateSequent> NailGun() { return std::make_unique<VadStateNailGun>(); }

}  // namespace QV
