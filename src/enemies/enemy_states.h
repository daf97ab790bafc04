// What any enemy does in its own way: moves, strikes, reels, freezes, falls.
#pragma once

#include "actors/states/moving_states.h"
#include "actors/states/shared_states.h"

namespace QV {

// As fast as it is at this moment.
class EnemyStateRunning : public StateRunning {
 public:
  void MyUpdate() override;
};
class EnemyStateBacking : public StateBacking {
 public:
  void MyUpdate() override;
};

// An attack whose clip says when it hits and when it is over (AttackHit, AttackEnd).
class EnemyStateSkill : public StateCombat {
 public:
  void OnStart() override;   // facing its target
  void MyUpdate() override;  // gives up when the clip never ends it
};

// While time is stopped it stands in the pose of the hit, and is not pushed.
class EnemyStateBeAttack : public StateBeAttack {
 public:
  void OnMotion() override;
  void MyUpdate() override;
};

// Lies where it fell, in nobody's way, with what it leaves behind.
class EnemyStateDead : public StateDead {
 public:
  void OnStart() override;
};

// In ice until it is hit. Started with the share of the hero's attack that the thaw adds.
class EnemyStateFrozen : public StateSequent {
 public:
  float frozenEndHarmRate = 0;
  void OnStart() override;
  void OnParam(const StartData& data) override;
  void OnStop() override;
};

}  // namespace QV
