// States that every role knows: standing, stunned, hit, dead, collecting.
#pragma once

#include "actors/states/state_combat.h"

namespace QV {

class StateIdle : public StateSequent {
 public:
  void OnMotion() override;  // by posture
  void MyUpdate() override;  // the player's stick makes his character run
};

// Started with the seconds it lasts. The end of the attack that it interrupted does not end it.
class StateDizzy : public StateSequent {
 public:
  float dizzyTime = 0;
  void NextState() override;
  void OnStart() override;
  void OnParam(const StartData& data) override;
  void OnMotion() override;
  void MyUpdate() override;
};

// Started with the killer's id. Nothing leads out of it.
class StateDead : public StateSequent {
 public:
  int attackerId = 0;
  void OnParam(const StartData& data) override;
  virtual void OnDead();  // the clip has come to its end
};

// Started with the hit. Another one makes it last longer. Who was struck dead falls at its end.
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
  void OnMotion() override;
  void MyUpdate() override;
  void CollectItems();  // shows developers how far it reaches
};

}  // namespace QV
