// States that every role knows: standing, stunned, hit, dead, collecting.
#pragma once

#include "actors/states/state_combat.h"

namespace QV {

class StateIdle : public StateSequent {
 public:
  void OnMotion() override;  // chooses the motion by posture
  void MyUpdate() override;  // the stick makes the player's character run
};

// Started with its duration in seconds. NextState does nothing: the end of the interrupted attack must not end it.
class StateDizzy : public StateSequent {
 public:
  float dizzyTime = 0;
  void NextState() override;
  void OnStart() override;
  void OnParam(const StartData& data) override;
  void OnMotion() override;
  void MyUpdate() override;
};

// Started with the killer's id. No other state follows.
class StateDead : public StateSequent {
 public:
  int attackerId = 0;
  void OnParam(const StartData& data) override;
  virtual void OnDead();  // called at the end of the clip
};

// The reaction to a hit, which it is started with. Another hit prolongs it. A role without health dies at its end.
class StateBeAttack : public StateCombat {
 public:
  std::shared_ptr<BeAttackParam> beAttackParam;
  void OnParam(const StartData& data) override;
  void OnMotion() override;
  void MyUpdate() override;
  void NextState() override;
  void OnStop() override;
  virtual void ExtendState(const std::shared_ptr<BeAttackParam>& hit);
  virtual void BeAttackedMove();
};

class StateCollect : public StateSequent {
 public:
  void OnStart() override;
  void MyUpdate() override;
  void CollectItems();  // draws the range of collecting, for debugging
};

}  // namespace QV
