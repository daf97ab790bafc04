// A wooden dummy to practise on: after every death it has full life again.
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
        {99, "被攻击", New<EnemyStateBeAttack>, Motion::Always(EMotion::被攻击), {.sound = kStagger}},
        {EAIBehaviour::战斗, New<AICombat>},  // it never attacks
        {EAIBehaviour::巡逻, New<AIWander>},  // it never patrols
    };
    return kStates;
  }
};

}  // namespace QV
