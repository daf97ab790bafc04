// One attack or skill of a character: its range, times, bonuses and projectiles. Each role has its own copies, with
// their own cooldowns.
#pragma once

#include "data/enums/names.h"
#include "engine/types/type.h"

namespace QV {

struct BasicAttack : engine::Record {
  float nowCooldownDuration = 0;  // seconds left; not stored
  bool showChart = false;         // not stored

  ERoleState roleState = {};  // the state that the row belongs to
  AttackRangeType attackRangeType = {};
  float attackRangeA = 0;       // radius of a fan, length of a box
  float attackRangeB = 0;       // opening of a fan in degrees, width of a box
  float attackAnimation = 0;    // seconds that the motion pauses before the hit
  float attackDuration = 0.5f;  // seconds until the state ends
  float attackBuff = 0;         // share added to the attack
  float cooldownDuration = 0;   // seconds
  ESkillAoeOrSingle AoeOrSingle = {};
  float toughnessIncrease = 0;  // percent of the full life, while in this state
  float defIncrease = 0;        // share of harm absorbed, while in this state
  int hpIncrease = 0;           // life restored
  float hpRate = 0;             // life restored, as a share of the full life
  float hitRange = 2;           // radius in which thrown or placed things hit
  float dashDistance = 0, moveDistance = 0;
  float attackMove = 0;                                         // how far it pushes the attacker
  float beAttackedMove = 0;                                     // how far it pushes those it hits
  float attackProbability = 0;                                  // chance of its extra effect, 0..1
  float toughnessIncreaseBack = 0, toughnessIncreaseFront = 0;  // against hits from that side
  float harmRate = 0;
  int harm = 0;  // fixed harm of what it throws
  float harmTime = 0;
  float stayTime = 0, liveTime = 0, aimTime = 0;  // seconds
  float explodeRange = 0;
  ThrowType throwType = {};
  float propSpeed = 0;
  int number = 0;  // of what it fires or places
  RECORD(BasicAttack, roleState, attackRangeType, attackRangeA, attackRangeB, attackAnimation, attackDuration,
         attackBuff, cooldownDuration, AoeOrSingle, toughnessIncrease, defIncrease, hpIncrease, hpRate,
         hitRange, dashDistance, moveDistance, attackMove, beAttackedMove, attackProbability,
         toughnessIncreaseBack, toughnessIncreaseFront, harmRate, harm, harmTime, stayTime, liveTime, aimTime,
         explodeRange, throwType, propSpeed, number)
};

// What a weapon does in one of the player's states.
struct PlayerPhysics : BasicAttack {
  EWeaponType weaponType = {};
  int weaponItemId = 0;
  EWeaponMode weaponMode = {};
  float intervalTime = 0, chargeTime = 0;
  float dizzyTime = 0, dizzyRange = 0;
  float recoilForce = 0;
  float bulletSpeed = 0, bulletReloadTime = 0;
  int bulletCapacity = 0;
  bool bulletAutoLoad = false;
  int bulletConsume = 0;
  float bulletReloadDelay = 0;
  float quickDuration = 0, loadTime = 0;
  float dropHitMove = 0;
  int hp = 0;
  float dropHarmRate = 0, snowHarmRate = 0, fireHarmRate = 0, frozenEndHarmRate = 0;
  float bulletConsumeRate = 0;
  float diruAttackBuff = 0;
  float maxEnergy = 0, chargeBuff = 0, swordBuff = 0;
  RECORD(PlayerPhysics, weaponType, weaponItemId, weaponMode, intervalTime, chargeTime, dizzyTime, dizzyRange,
         recoilForce, bulletSpeed, bulletReloadTime, bulletCapacity, bulletAutoLoad, bulletConsume,
         bulletReloadDelay, quickDuration, loadTime, dropHitMove, hp, dropHarmRate, snowHarmRate,
         fireHarmRate, frozenEndHarmRate, bulletConsumeRate, diruAttackBuff, maxEnergy, chargeBuff, swordBuff)
};

struct PlayerSkill : BasicAttack {
  int useTime = 0;
  int damageTime = 1;  // number of hits
  int cooldownRepeat = 0;
  float criteRate = 0, criteDamage = 0;
  int daggerConsume = 0;
  float invincibleTime = 0;
  float gasRate = 0, missRate = 0;
  RECORD(PlayerSkill, useTime, damageTime, cooldownRepeat, criteRate, criteDamage, daggerConsume,
         invincibleTime, gasRate, missRate)
};

struct EnemyPhysics : BasicAttack {
  int beAttackCount = 0;
  float timeChangeState = 0;
  RECORD(EnemyPhysics, beAttackCount, timeChangeState)
};

struct EnemySkill : BasicAttack {
  float cycleInterval = 2;
  float chargeTime = 0, chargeTimeMin = 0, chargeTimeMax = 0;
  float harmCumulative = 0;
  int gold = 0;
  float hitProbability = 0;
  float goldRatio = 0;
  RECORD(EnemySkill, cycleInterval, chargeTime, chargeTimeMin, chargeTimeMax, harmCumulative, gold,
         hitProbability, goldRatio)
};

}  // namespace QV
