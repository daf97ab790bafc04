// The partner with her red blade. She lives on gas: her flurry takes one, and it comes back while she does nothing else.
// What she has learned answers to blows by itself; with all the Ke that there can be, she is at her best.
#pragma once

#include "player/partner/vod_eziz.h"
#include "player/partner/vod_eziz_ai.h"

namespace QV {

// Her own states
inline constexpr auto kFeiNiao = static_cast<ERoleState>(201);
inline constexpr auto kTimeStopBlows = static_cast<ERoleState>(202);
inline constexpr auto kJiFeng = static_cast<ERoleState>(203);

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
  bool CheckGas() const;  // enough for a flurry
  float GetGasRate() const;
  void FullAttribute() override;
  void CheckBuff() override;
  bool CheckAttackCondition(const BasicAttack& attack) override;

  // With all the Ke there can be: what she gains by it, and its word shows. Else null.
  std::shared_ptr<PlayerSkill> CheckPassiveKeBurst();
  Crit GetCurrentCrit(bool showLog) override;
  float GetMissRate(bool showLog) override;
  std::shared_ptr<BeAttackParam> CalculateHarm(const AttackParam& attackParam) override;
  void AddBloodBuff(const Targets& hitTargetList);  // they bleed; the enemies among them

  ERoleState StopTimeAttack() const override;
};

class HongLianAIPolicy : public VodEzizAIPolicy {
 public:
  std::shared_ptr<PlayerSkill> GetAttack() override;
  EAIBehaviour WhileWaiting() const override;
};

}  // namespace QV
