// A man of wood to practise on: as good as new after every death.
#include "enemies/enemy.h"

namespace QV {

class TrainingDummy : public Enemy {
 public:
  RECORD(TrainingDummy)
  void Die(int attackerId) override;
};
REGISTER(TrainingDummy)

void TrainingDummy::Die(int attackerId) {
  PATCHABLE(TrainingDummy::Die, attackerId);
  FullHP();
  SetSequentState(ERoleState::闲置);
}

}  // namespace QV
