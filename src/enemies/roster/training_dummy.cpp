// A man of wood to practise on: as good as new after every death.
#include "actors/ai/behaviours.h"
#include "data/enums/motions.h"
#include "data/enums/states.h"
#include "enemies/enemy.h"
#include "enemies/enemy_states.h"

namespace QV {

class TrainingDummy : public Enemy {
 public:
  RECORD(TrainingDummy)

  void Die(int attackerId) override {
    FullHP();
    SetSequentState(ERoleState::闲置);
  }

  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {99, "被攻击", New<EnemyStateBeAttack>, Motion::Always(EMotion::被攻击)},
        {EAIBehaviour::战斗, New<AICombat>},  // it strikes nobody
        {EAIBehaviour::巡逻, New<AIWander>},  // and goes nowhere
    };
    return kStates;
  }
};

}  // namespace QV
