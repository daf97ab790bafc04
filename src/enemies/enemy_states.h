// What any enemy does in its own way: strikes, reels, falls.
#pragma once

#include "actors/states/shared_states.h"

namespace QV {

// An attack whose clip says when it hits and when it is over (AttackHit, AttackEnd).
class EnemyStateSkill : public StateCombat {
 public:
  void OnStart() override;   // facing its target
  void MyUpdate() override;  // gives up when the clip never ends it
};

// Lies where it fell, in nobody's way.
class EnemyStateDead : public StateDead {
 public:
  void OnStart() override;
};

}  // namespace QV
