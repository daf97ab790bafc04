// What the red blade does: a dash through enemies, a flurry, the blows in stopped time, and what answers by itself.
#pragma once

#include "player/partner/vod_eziz_combat.h"

namespace QV {

class HongLian;

class HongLianStateFeiNiao : public VodEzizStateCombat {
 public:
  float dashDistance = 0;  // that is free

  void OnStart() override;
  void OnParam(const StartData& data) override;
  void OnStop() override;
  void EnableCombat(bool flag) override;
  bool HandleHit() override;  // at the end of the dash, once she has learned it
  void HandleHarm(const std::vector<Character*>& targets) override;
  std::vector<Character*> GetPassedList(float length) override;
};

class HongLianStateJiFeng : public VodEzizStateCombat {
 public:
  int damageTime = 0;         // blows
  int lastJiFengEffect = -1;  // of the two pictures

  void OnStart() override;
  void MotionEffect() override;
  void HandleHarm(const std::vector<Character*>& targets) override;
  bool Replays() const override;

 protected:
  void CreateEffect(int effectIndex);

 private:
  Routine AttackEffect();
};

// Goes on as long as the button is held.
class HongLianStateTimeStopAttack : public HongLianStateJiFeng {
 public:
  float attackTime = 0;  // seconds since the last blow
  bool hasAttack = false;

  void OnStart() override;
  void NextState() override;
  void MotionEffect() override;
  void OnSkill() override;
  bool Replays() const override;

 private:
  void Attack();
};

// A passive skill that does one thing, shows its word, and is over. The table in the .cpp says which.
class HongLianPassive : public StateConcurrent {
 public:
  void OnStart() override;
  void OnEnable(const StartData& data) override;

 protected:
  HongLian& Owner() const;
};

class HongLianStateMissStrikeBack : public HongLianPassive {
 public:
  void OnStart() override;
  void OnEnable(const StartData& data) override;
  void MyUpdate() override;
  void OnStop() override;
};

// On the picture of the dash: as long as the dash.
class FeiniaoNeed : public Component {
 public:
  float moveDistance = 10;
  RECORD(FeiniaoNeed, moveDistance)

  void Init(float distance);  // before it is shown
  void OnEnable() override;
};

}  // namespace QV
