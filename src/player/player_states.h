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

// The game is over when the hero lies.
class PlayerStateDead : public StateDead {
 public:
  void OnClipEvent(std::string_view name, const Value& argument) override;

 private:
  void GameOver();
};

}  // namespace QV
