// The rat of the sewers.
#include "enemies/enemy.h"
#include "enemies/enemy_states.h"

namespace QV {

class Mouse : public Enemy {
 public:
  RECORD(Mouse)
  const CharacterTraits& Traits() const override {
    static const CharacterTraits kTraits{.flashes = true};
    return kTraits;
  }
  const StateTable& States() const override {
    static const StateTable kStates = {Enemy::kBaseStates,
                                       {8, "死亡", New<EnemyStateDead>, Motion::BySlant(8)}};
    return kStates;
  }
};
REGISTER(Mouse)

}  // namespace QV
