// The partner's style with a red blade. Her flurry consumes gas, which refills while she uses no skill. Passive
// skills react to hits, and full Ke makes her stronger.
#pragma once

#include "player/partner/vod_eziz.h"
#include "player/partner/vod_eziz_ai.h"

namespace QV {

class HongLian : public VodEziz {
 public:
  RECORD(HongLian)

  const StateTable& States() const override;

  // --- Gas
  int maxGas = 0;
  void UpdateMaxGas();
  void Settle() override;
  void FullGas();
  void ChangeGas(float change);
  bool CheckGas() const;  // enough gas for a flurry
  float GetGasRate() const;
  void FullAttribute() override;
  void CheckBuff() override;
  bool CheckAttackCondition(const BasicAttack& attack) override;

  // Returns the bonuses that she has while Ke is full, and shows the skill's name; else null.
  std::shared_ptr<PlayerSkill> CheckPassiveKeBurst();
  Crit GetCurrentCrit(bool showLog) override;
  float GetMissRate(bool showLog) override;
  std::shared_ptr<BeAttackParam> CalculateHarm(const AttackParam& attackParam) override;
  void AddBloodBuff(const Targets& hitTargetList);  // makes the enemies among the targets bleed

  ERoleState StopTimeAttack() const override;
};

class HongLianAIPolicy : public VodEzizAIPolicy {
 public:
  std::shared_ptr<PlayerSkill> GetAttack() override;
  EAIBehaviour WaitingBehaviour() const override;
};

}  // namespace QV
