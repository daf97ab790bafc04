// The AI of common enemies: choose a target, approach, attack, wait, attack again.
#pragma once

#include "actors/ai/behaviours.h"
#include "data/characters/character_config.h"

namespace QV {

class Enemy;

class EnemyAIPolicy : public AIPolicy {
 public:
  void OnInit() override;
  void SetAttackInterval(float interval, bool hasRandom);  // seconds; 0: the interval of aiSetting
  void SetPatrol();                                        // drops the target and patrols
  virtual void AIDecision(Character* nowTarget);  // attacks, waits for the next attack, or approaches
  void StrikeOr(EAIBehaviour meanwhile);          // attacks when attackInterval is over, else `meanwhile`

  Enemy* enemy = nullptr;
  AISetting aiSetting;
  EAIPolicyType aiType = EAIPolicyType::None;
  float attackInterval = 0;  // seconds until the next attack
  bool allowNear = true, allowWander = true;
  bool isFindTarget = false;  // it has shown once that it noticed somebody
};

class EnemyAttackAIPolicy : public EnemyAIPolicy {
 public:
  EnemyAttackAIPolicy();
  void ThinkFunction() override;
  bool SetAttackTarget(Character* target);

 protected:
  void LeaveWeakTarget();
  double timeSwichLowHpPlayer = 0;  // game time of the last check for a weak target
};

// Never confronts its target while it waits, whatever its settings say.
class EnemyRestlessAIPolicy : public EnemyAttackAIPolicy {
 public:
  void OnInit() override;
};

// Attacks whenever its interval is over, at any distance, and shows the behaviour `meanwhile` in between. With
// `wanders` it patrols without a target, and its AI holds still while it is busy.
class EnemyPacedAIPolicy : public EnemyAttackAIPolicy {
 public:
  explicit EnemyPacedAIPolicy(EAIBehaviour meanwhile, bool wanders = false);
  void AIDecision(Character* nowTarget) override;

 protected:
  EAIBehaviour meanwhile;
};

// The same without moving, at targets chosen at random.
class EnemyTurretAIPolicy : public EnemyPacedAIPolicy {
 public:
  EnemyTurretAIPolicy();
  void ThinkFunction() override;
};

// Supports other enemies.
class EnemySupportAIPolicy : public EnemyAIPolicy {
 public:
  EnemySupportAIPolicy();
  void ThinkFunction() override;
};

class EnemyAICombat : public AICombat {
 public:
  // Starts the skill that ChooseSkill() returns: a random one for the target's distance and the current phase,
  // weighted by the state table. 技能1 when the table has no weights, None when there is no skill now.
  void OnStart() override;
  virtual ERoleState ChooseSkill();
};

// Runs around the place where the room put the enemy, with pauses.
class EnemyAIWander : public AIWander {
 public:
  void OnInit() override;
  void MyUpdate() override;
  virtual void CheckMove();       // called after each pause
  Vec3 GetNextRandomPos() const;  // one of eight places around the centre

 protected:
  Vec3 center;
  float circleRange = -1;  // below 0: there is no place to patrol, and it stands still
  float randomInterval = 0, timeCheckMove = 0;
};

}  // namespace QV
