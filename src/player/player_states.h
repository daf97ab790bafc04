// What the player's characters do in their own way.
#pragma once

#include "actors/states/shared_states.h"

namespace QV {

// Strikes at the nearest enemy, with a step forward.
class PlayerStateAttack : public StateCombat {
 public:
  void OnStart() override;
  void MyUpdate() override;  // ends with its row's time when the clip does not end it
};

class PlayerStateDead : public StateDead {
 public:
  void OnStart() override;
};

}  // namespace QV
