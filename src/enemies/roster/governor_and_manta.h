// The governor and the manta in human shape fight together: each waits for the other to finish its round, then the manta
// sends him a shield.
#pragma once

#include "enemies/boss.h"

namespace QV {

class GovernorNormal : public Boss {
 public:
  RECORD(GovernorNormal)
  bool finishCombatRound = false;  // he waits for his shield to go
  void AddShield();                // only then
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
  bool finishCombatRound = false;  // it protects him next
  bool isOnGround = false;         // since he is dead
  void FallToGround();

  const StateTable& States() const override;
  void OnAwake() override;
  void InitHpSlider() override;
  bool CanBeReached() const override;
  bool AllowsDefaultTarget() const override;
};

}  // namespace QV
