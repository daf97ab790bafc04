// A dumpling: does nothing, and disappears when it dies.
#include "enemies/enemy.h"
#include "enemies/enemy_states.h"

namespace QV {

class TuanZiStateDead : public EnemyStateDead {
 public:
  void OnStart() override {
    // EnemyStateDead::OnStart is not called here, so this death consists of two steps: the flag
    // first, then the deactivation.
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
    // Set before the base OnAwake runs, so the base code already finds false here.
    isSwitchTarget = false;
    Enemy::OnAwake();
  }

  void HandleTriggerEnter(Collider& other) override {}
  void InitAI() override {}
  void StartAI() override {}

  bool CanBeMoved() const override { return false; }
};

}  // namespace QV
