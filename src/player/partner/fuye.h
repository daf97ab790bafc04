// The partner with her knives. A puppet beside her head carries out her commands: it throws a knife at her target, which
// then lies behind him until somebody picks it up, or shields the hero.
//
// Knives are counted: one that is out comes back when it hit nobody, when the hero picks it up, or after a while.
#pragma once

#include "player/partner/vod_eziz.h"
#include "player/partner/vod_eziz_ai.h"

namespace QV {

class FuYeKnife;

NAMED_ENUM(EFuYeKnifeType, None = 0, 伤害型, 恢复型, 敏捷型)

// One knife.
struct FuYeKnifeInfo : Record {
  int index = 0;  // its slot
  EFuYeKnifeType knifeType = {};
  bool used = false;  // it is out
  RECORD(FuYeKnifeInfo, index, knifeType, used)
};

// Her own states
inline constexpr auto kGuardCommand = static_cast<ERoleState>(231);
inline constexpr auto kAttackCommand = static_cast<ERoleState>(232);
inline constexpr auto kTimeStopShots = static_cast<ERoleState>(233);

class FuYe : public VodEziz {
 public:
  RECORD(FuYe)

  QV::Ref<QV::FuYeKnife> FuYeKnife;  // the puppet
  const StateTable& States() const override;

  // --- Her knives
  int maxKnife = 0;
  std::vector<std::shared_ptr<FuYeKnifeInfo>> knifeSlot;
  void UpdateMaxKnife();
  void Settle() override;
  void FullKnife();
  bool CheckKnife() const;
  std::shared_ptr<FuYeKnifeInfo> GetKnife();  // takes one; null when all are out
  void RecycleKnife(int index);               // each comes back once
  void FullAttribute() override;
  bool CheckAttackCondition(const BasicAttack& attack) override;

  ERoleState StopTimeAttack() const override;

  void ChangeStateDirection(float angle, bool executeMotion) override;  // the puppet turns with her
  using Player::ChangeStateDirection;
  void OnStart() override;

 private:
  void ChangeKnives(int change);
};

class FuYeAIPolicy : public VodEzizAIPolicy {
 public:
  int xSkillCount = 0;  // attacks since the last guard
  std::shared_ptr<PlayerSkill> GetAttack() override;
};

class FuYeAICombat : public StyleAICombat {
 public:
  ERoleState attackSkill = {};
  void OnEnable(const StartData& data) override;
  void Combat(ERoleState roleState) override;
};

}  // namespace QV
