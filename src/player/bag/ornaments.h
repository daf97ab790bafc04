// What worn ornaments do, all of it: how much more somebody strikes, bears and dodges. Whoever reckons asks here, and a
// new ornament's effect is written here:
//
//   attack = Ornaments::Strengthen(attack, hit, enemy);
//
// Written beside them, since ornaments count there, too: PlayerInfo::GetMaxHp and Player::SaveFromDeath.
#pragma once

#include "framework/names.h"

namespace QV {

class Enemy;
struct BeAttackParam;

struct Ornaments {
  // --- He strikes an enemy. The hit may come from anybody.
  static void LeaveShadow(const BeAttackParam& hit, Enemy& enemy);
  static int Strengthen(int attack, const BeAttackParam& hit, const Enemy& enemy);  // before its defence
  static int Spare(int harm, const BeAttackParam& hit, Enemy& enemy);               // its last point, once
  static bool Executes(const BeAttackParam& hit, const Enemy& enemy);  // it is too weak to live on
  static int KeOfKill(int attackerId);

  // --- He is struck
  static float MissRate(int partnerId);  // while the two are a pair, and she has 形
};

}  // namespace QV
