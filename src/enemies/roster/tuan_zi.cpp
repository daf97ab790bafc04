// A dumpling: stands there, takes what comes, and vanishes.
#include "enemies/enemy.h"
#include "enemies/enemy_states.h"

namespace QV {

class TuanZiStateDead : public EnemyStateDead {
 public:
  void OnStart() override {
    PATCHABLE(TuanZiStateDead::OnStart);
    roleCharacter->isDead = true;
    roleCharacter->object().SetActive(false);
  }
};

class TuanZi : public Enemy {
 public:
  RECORD(TuanZi)
  const StateTable& States() const override {
    static const StateTable kStates = {Enemy::kBaseStates, {8, "死亡", New<TuanZiStateDead>}};
    return kStates;
  }

  void OnAwake() override {
    PATCHABLE(TuanZi::OnAwake);
    isSwitchTarget = false;
    Enemy::OnAwake();
  }

  void HandleTriggerEnter(Collider& other) override { PATCHABLE(TuanZi::HandleTriggerEnter, other); }
  void InitAI() override { PATCHABLE(TuanZi::InitAI); }
  void StartAI() override { PATCHABLE(TuanZi::StartAI); }

  bool CanBeMoved() const override {
    PATCHABLE(TuanZi::CanBeMoved);
    return false;
  }
};
REGISTER(TuanZi)

}  // namespace QV
