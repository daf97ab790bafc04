// The governor and the manta in human shape fight together: each waits until the other has finished a round, then the
// manta sends him a shield.
#pragma once

#include "enemies/boss.h"

namespace QV {

class GovernorNormal : public Boss {
 public:
  RECORD(GovernorNormal)
  bool finishCombatRound = false;  // he waits until the shield is gone
  void AddShield();                // only after finishCombatRound was set
  void RemoveShield();

  const StateTable& States() const override;
  void OnAwake() override;
  bool CanBeReached() const override;

 private:
  Ref<Object> shieldEffect;
};

class MantaHuman : public Boss {
 public:
  RECORD(MantaHuman)
  bool finishCombatRound = false;  // it protects the governor next
  bool isOnGround = false;         // it has landed after the governor's death
  void FallToGround();

  const StateTable& States() const override;
  void OnAwake() override;
  void InitHpSlider() override;
  bool CanBeReached() const override;
  bool AllowsDefaultTarget() const override;
};

}  // namespace QV
