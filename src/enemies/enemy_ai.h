// How common enemies think: take a target, come near, strike, wait, strike again.
#pragma once

#include "actors/ai/behaviours.h"
#include "data/characters/character_config.h"

namespace QV {

class Enemy;

class EnemyAIPolicy : public AIPolicy {
 public:
  void OnInit() override;
  void SetAttackInterval(float interval, bool hasRandom);  // 0: as its settings say
  void SetPatrol();                                        // forgets its target, and goes about
  virtual void AIDecision(Character* nowTarget);           // strikes, waits for that, or comes nearer
  void StrikeOr(EAIBehaviour meanwhile);                   // strikes if its time has come

  Enemy* enemy = nullptr;
  AISetting aiSetting;
  EAIPolicyType aiType = EAIPolicyType::None;
  float attackInterval = 0;  // seconds of thinking until the next attack
  bool allowNear = true, allowWander = true;
  bool isFindTarget = false;  // it has shown that it saw somebody, once
};

class EnemyAttackAIPolicy : public EnemyAIPolicy {
 public:
  EnemyAttackAIPolicy();
  void ThinkFunction() override;
  bool SetAttackTarget(Character* target);

 protected:
  void LeaveWeakTarget();
  double timeSwichLowHpPlayer = 0;  // when it last looked whether its target is worth it
};

// Never stands before its target and waits, whatever its settings say.
class EnemyRestlessAIPolicy : public EnemyAttackAIPolicy {
 public:
  void OnInit() override;
};

// Strikes whenever its time has come, wherever its target is. In between it does what it is told. Unless it wanders, it
// never goes about by itself.
class EnemyPacedAIPolicy : public EnemyAttackAIPolicy {
 public:
  explicit EnemyPacedAIPolicy(EAIBehaviour meanwhile, bool wanders = false);
  void AIDecision(Character* nowTarget) override;

 protected:
  EAIBehaviour meanwhile;
};

// The same, from one place, and now at this one, now at that one.
class EnemyTurretAIPolicy : public EnemyPacedAIPolicy {
 public:
  EnemyTurretAIPolicy();
  void ThinkFunction() override;
};

// Helps the others.
class EnemySupportAIPolicy : public EnemyAIPolicy {
 public:
  EnemySupportAIPolicy();
  void ThinkFunction() override;
};

class EnemyAICombat : public AICombat {
 public:
  // A skill of this phase by chance, as the enemy's own table says; its first skill when it does not. None: nothing
  // this time.
  void OnStart() override;
  virtual ERoleState ChooseSkill();
};

// Runs about the place where the room put it, with rests.
class EnemyAIWander : public AIWander {
 public:
  void OnInit() override;
  void MyUpdate() override;
  virtual void CheckMove();       // its rest is over
  Vec3 GetNextRandomPos() const;  // one of eight places around the middle

 protected:
  Vec3 center;
  float circleRange = -1;  // below 0: it has no such place, and stands
  float randomInterval = 0, timeCheckMove = 0;
};

}  // namespace QV
