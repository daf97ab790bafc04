// A man of wood to practise on: as good as new after every death.
#include "data/enums/motions.h"
#include "data/enums/states.h"
#include "enemies/enemy.h"
#include "enemies/enemy_states.h"

namespace QV {

class TrainingDummy : public Enemy {
 public:
  RECORD(TrainingDummy)
  void Die(int attackerId) override;
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates, {99, "被攻击", New<EnemyStateBeAttack>, Motion::Always(EMotion::被攻击)}};
    return kStates;
  }
  // It strikes nobody.
  const BehaviourTable& Behaviours() const override { return RoleCharacter::kBaseBehaviours; }
};
REGISTER(TrainingDummy)

void TrainingDummy::Die(int attackerId) {
  PATCHABLE(TrainingDummy::Die, attackerId);
  FullHP();
  SetSequentState(ERoleState::闲置);
}

}  // namespace QV
