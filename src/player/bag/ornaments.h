// Effects of worn ornaments on attack, defence and dodging. Calculations ask here, and the effect of a new ornament
// is added here:
//
//   attack = Ornaments::Strengthen(attack, hit, enemy);
//
// ornaments.cpp also defines PlayerInfo::GetMaxHp and Player::SaveFromDeath, since ornaments affect both.
#pragma once

#include "framework/names.h"

namespace QV {

class Enemy;
struct BeAttackParam;

struct Ornaments {
  // --- The wearer hits an enemy. The attacker may be anybody, also without ornaments.
  static void LeaveShadow(const BeAttackParam& hit, Enemy& enemy);
  // The attack value before the enemy's defence.
  static int Strengthen(int attack, const BeAttackParam& hit, const Enemy& enemy);
  // The harm, reduced once per enemy to leave one point of life.
  static int Spare(int harm, const BeAttackParam& hit, Enemy& enemy);
  // True when the enemy is weak enough to die at once.
  static bool CanExecute(const BeAttackParam& hit, const Enemy& enemy);
  static int KeOfKill(int attackerId);

  // --- The wearer is hit
  static float MissRate(int partnerId);  // only while the pair is active and she wears 形
};

}  // namespace QV
