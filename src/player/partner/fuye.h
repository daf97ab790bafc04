// The partner's style with knives. A puppet beside her head obeys her commands: it throws a knife at her target, or
// shields the hero. A thrown knife lies behind the target until the hero picks it up.
//
// The number of knives is limited. A thrown knife returns when it missed, when it is picked up, or after a while.
#pragma once

#include "player/partner/vod_eziz.h"
#include "player/partner/vod_eziz_ai.h"

namespace QV {

class FuYeKnife;

NAMED_ENUM(EFuYeKnifeType, None = 0, 伤害型, 恢复型, 敏捷型)

// One of her knives.
struct FuYeKnifeInfo : Record {
  int index = 0;  // index in knifeSlot
  EFuYeKnifeType knifeType = {};
  bool used = false;  // thrown, and not yet returned
  RECORD(FuYeKnifeInfo, index, knifeType, used)
};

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
  std::shared_ptr<FuYeKnifeInfo> GetKnife();  // takes a free knife; null when there is none
  void RecycleKnife(int index);               // returns a thrown knife; a second call does nothing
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
  int xSkillCount = 0;  // attacks since the puppet last shielded the hero
  std::shared_ptr<PlayerSkill> GetAttack() override;
};

class FuYeAICombat : public StyleAICombat {
 public:
  ERoleState attackSkill = {};
  void OnEnable(const StartData& data) override;
  void Combat(ERoleState roleState) override;
};

}  // namespace QV
