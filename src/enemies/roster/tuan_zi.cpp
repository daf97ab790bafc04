// A dumpling: stands there, takes what comes, and vanishes.
#include "enemies/enemy.h"
#include "enemies/enemy_states.h"

namespace QV {

class TuanZiStateDead : public EnemyStateDead {
 public:
  void OnStart() override;
};

void TuanZiStateDead::OnStart() {
  PATCHABLE(TuanZiStateDead::OnStart);
  roleCharacter->isDead = true;
  roleCharacter->object().SetActive(false);
}

class TuanZi : public Enemy {
 public:
  RECORD(TuanZi)
  const StateTable& States() const override {
    static const StateTable kStates = {Enemy::kBaseStates, {8, "死亡", New<TuanZiStateDead>}};
    return kStates;
  }
  void OnAwake() override;
  void HandleTriggerEnter(Collider& other) override;
  void InitAI() override;
  void StartAI() override;
  void PhysicMove(Vec3 directionMove, float moveDistance, bool roleBlock,
                  PhysicMoveType physicMoveType) override;
};
REGISTER(TuanZi)

void TuanZi::OnAwake() {
  PATCHABLE(TuanZi::OnAwake);
  isSwitchTarget = false;
  Enemy::OnAwake();
}

void TuanZi::HandleTriggerEnter(Collider& other) { PATCHABLE(TuanZi::HandleTriggerEnter, other); }
void TuanZi::InitAI() { PATCHABLE(TuanZi::InitAI); }
void TuanZi::StartAI() { PATCHABLE(TuanZi::StartAI); }
void TuanZi::PhysicMove(Vec3 directionMove, float moveDistance, bool roleBlock,
                        PhysicMoveType physicMoveType) {
  PATCHABLE(TuanZi::PhysicMove, directionMove, moveDistance, roleBlock, physicMoveType);
}

}  // namespace QV
