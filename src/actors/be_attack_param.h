// The data of an attack: AttackParam is the attacker's side, BeAttackParam is what the targets receive.
#pragma once

#include <memory>
#include <string>

#include "engine/core/entity.h"
#include "engine/types/enum.h"
#include "framework/names.h"

namespace QV {

class Character;

NAMED_ENUM(BeAttackedDirection, None = 0, 正面, 背面)
// The effect that a hit shows.
NAMED_ENUM(EBeAttackEffect, None = 0, 飞鸟, 疾风, 锁链, 气剑, 狙击, 钉枪)

// The attacker's side, made for each attack:
//
//   AttackParam attack{.attackBuff = row.attackBuff, .beAttackedMove = row.beAttackedMove};
//   role->AttackHarm(targets, attack);
struct AttackParam {
  int damageTime = 1;        // number of hits, 0.1 s apart
  float attackBuff = 0;      // share added to the attack
  float beAttackedMove = 0;  // how far it pushes the target
  EBeAttackEffect effectType = {};
  // distanceBuff is added to attackBuff when the first target is nearer than `distance`.
  float distanceBuff = 0, distance = 0;
  float attackEnemyDebuff = 0;  // taken off attackBuff when the first target is an enemy
  float critRate = 0;           // 0..1
  float critDamageRateBasic = 0, critDamageRateBuff = 0;

  void SetCrit(float rate, float damageRateBasic, float damageRateBuff);  // adds to the present values
};

// One hit. All targets and all hits of an attack share this object; each target overwrites its own part.
struct BeAttackParam : Record {
  Ref<Character> attacker;  // null: harm without an attacker
  bool nameless = false;    // there is no attacker; `attacker` is the target itself
  int attackValue = 0;      // before the defence
  bool hitCrit = false;
  float critDamageRate = 0;  // factor of a critical hit
  float beAttackedMove = 0;
  EBeAttackEffect effectType = {};
  bool checkDead = true;  // for scripts; the game does not read it
  float hpDebuff = 0;     // share of the harm taken off

  // Written by the target
  BeAttackedDirection beAttackedDirection = {};
  int beHarm = 0;
  float toughnessIncrease = 0;
  RECORD(BeAttackParam, attacker, nameless, attackValue, hitCrit, critDamageRate, beAttackedMove, effectType,
         checkDead, hpDebuff, beAttackedDirection, beHarm, toughnessIncrease)

  static std::shared_ptr<BeAttackParam> Create(Character* attacker, int attackValue, float beAttackedMove,
                                               EBeAttackEffect effectType = {});
  void SetCrit(float critRate, float damageRate);  // decides by chance whether the hit is critical
  int GetAttackerId() const;                       // 0 without attacker
  std::string GetAttackerGoName() const;
};

}  // namespace QV
