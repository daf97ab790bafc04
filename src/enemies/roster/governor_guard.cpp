// The governor's guard: draws, aims for a while, and fires.
#include "enemies/aimed_shot.h"
#include "enemies/enemy.h"
#include "engine/core/world.h"
#include "fx/go_cache_service.h"

namespace QV {

class GovernorGuardStateSkill1 : public EnemyStateAimedShot {
 public:
  void OnStart() override {
    EnemyStateAimedShot::OnStart();
    phase = Phase::Draw;
    aimTime = 0;
  }

  void NextState() override {
    if (phase == Phase::Aim) return;
    if (phase == Phase::Fire) return EnemyStateAimedShot::NextState();
    phase = Phase::Aim;
    Show(42);
  }

  void MyUpdate() override {
    EnemyStateAimedShot::MyUpdate();
    if (phase != Phase::Aim || roleCharacter->StandsStill()) return;
    aimTime += kFixedStep;
    if (aimTime <= skill->aimTime) {
      const EDirection before = roleCharacter->currentDirection;
      Aim();
      if (roleCharacter->currentDirection != before) Show(42);
      return;
    }
    phase = Phase::Fire;
    Show(43);
  }

  bool HandleHit() override {
    ClearIndicator();
    Shoot(GoCacheService::Instance()->GetShootingBullet(), PartPlace("辅助位置"), attackAngle, Harm());
    return false;
  }

 private:
  enum class Phase { Draw, Aim, Fire };
  Phase phase = Phase::Draw;
  float aimTime = 0;
};

class GovernorGuard : public Enemy {
 public:
  RECORD(GovernorGuard)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<GovernorGuardStateSkill1>, Motion::BySlant(41), {.sound = kWindUp}}};
    return kStates;
  }
};

}  // namespace QV
