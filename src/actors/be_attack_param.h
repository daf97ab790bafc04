// One attack: what the attacker makes of it, and what those who are hit get.
#pragma once

#include <memory>
#include <string>

#include "engine/core/entity.h"
#include "engine/types/enum.h"
#include "framework/names.h"

namespace QV {

class Character;

NAMED_ENUM(BeAttackedDirection, None = 0, 正面, 背面)
// Which picture the hit shows.
NAMED_ENUM(EBeAttackEffect, None = 0, 飞鸟, 疾风, 锁链, 气剑, 狙击, 钉枪)

// The attacker's side, made for each attack:
//
//   AttackParam attack{.attackBuff = row.attackBuff, .beAttackedMove = row.beAttackedMove};
//   role->AttackHarm(targets, attack);
struct AttackParam {
  int damageTime = 1;        // hits, 0.1 s apart
  float attackBuff = 0;      // share added to the attack
  float beAttackedMove = 0;  // how far it pushes
  EBeAttackEffect effectType = {};
  float distanceBuff = 0, distance = 0;  // share added when the first target is nearer than that
  float attackEnemyDebuff = 0;           // share taken off for an enemy
  float critRate = 0;                    // 0..1
  float critDamageRateBasic = 0, critDamageRateBuff = 0;

  void SetCrit(float rate, float damageRateBasic, float damageRateBuff);  // adds to what is there
};

// What is received. All targets and all hits of an attack share one; who is hit writes his part into it.
struct BeAttackParam : Record {
  Ref<Character> attacker;  // none: harm without one
  bool nameless = false;    // it has no attacker: who is hit stands in his place
  int attackValue = 0;      // before the defence
  bool hitCrit = false;
  float critDamageRate = 0;  // factor of a critical hit
  float beAttackedMove = 0;
  EBeAttackEffect effectType = {};
  bool checkDead = true;  // for scripts; death does not ask it
  float hpDebuff = 0;     // share of the harm taken off

  // Written by who is hit
  BeAttackedDirection beAttackedDirection = {};
  int beHarm = 0;
  float toughnessIncrease = 0;
  RECORD(BeAttackParam, attacker, nameless, attackValue, hitCrit, critDamageRate, beAttackedMove, effectType,
         checkDead, hpDebuff, beAttackedDirection, beHarm, toughnessIncrease)

  static std::shared_ptr<BeAttackParam> Create(Character* attacker, int attackValue, float beAttackedMove,
                                               EBeAttackEffect effectType = {});
  void SetCrit(float critRate, float damageRate);  // one throw of the dice
  int GetAttackerId() const;                       // 0 without attacker
  std::string GetAttackerGoName() const;
};

}  // namespace QV
