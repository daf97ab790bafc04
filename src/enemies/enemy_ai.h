// How common enemies think: take a target, come near, strike, wait, strike again.
#pragma once

#include "actors/ai/behaviours.h"

namespace QV {

class Enemy;

class EnemyAttackAIPolicy : public AIPolicy {
 public:
  void OnInit() override;
  void ThinkFunction() override;

 protected:
  void AIDecision(const Character& target);
  void SetAttackInterval(float interval);  // a little more or less by chance

  Enemy* enemy = nullptr;
  float attackInterval = 0;  // seconds of thinking until the next attack
  bool allowNear = true, isFindTarget = false;
};

class EnemyAICombat : public AICombat {
 public:
  // A skill by chance, as the enemy's own table says; its first skill when it does not.
  void OnStart() override;
  virtual ERoleState ChooseSkill();
};

}  // namespace QV
