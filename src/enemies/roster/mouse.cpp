// The rat of the sewers.
#include "enemies/enemy.h"

namespace QV {

class Mouse : public Enemy {
 public:
  RECORD(Mouse)
  const CharacterTraits& Traits() const override {
    static const CharacterTraits kTraits{.flashes = true};
    return kTraits;
  }
};
REGISTER(Mouse)

}  // namespace QV
