// What a character's level, life and equipment come to in numbers.
#pragma once

#include "engine/types/type.h"

struct PlayerLevelTable;

namespace QV {

struct RoleAttribute : engine::Record {
  int characterId = 0;
  int Level = 1;
  int NowExp = 0, LevelExp = 0;  // gathered in this level; needed for the next one
  int HP = 0, HPBase = 0;        // now; full
  int ATKBase = 0, ATKAddition = 0;
  float DEFBase = 0;  // share of harm kept off
  float MaxDEF = 0;
  float MissRateBase = 0;
  int MoveSpeedBase = 0, ATKSpeedBase = 0;
  float ToughnessBase = 0;  // percent of the full life that one hit may take without a stagger
  int ShieldBase = 0;
  RECORD(RoleAttribute, characterId, Level, NowExp, LevelExp, HP, HPBase, ATKBase, ATKAddition, DEFBase,
         MaxDEF, MissRateBase, MoveSpeedBase, ATKSpeedBase, ToughnessBase, ShieldBase)

  int GetATK() const;
  // What is left of the harm, to the nearest number. Below zero when more than all of it is kept off.
  int CalculateATK(int atkValue, float defIncrease) const;
  // Whether a hit makes the character stagger.
  bool IsHardStraight(int beATK, float toughnessIncrease, int totalMaxHp) const;
  static void LogInfo(const std::string& info);  // while calculations are logged
};

struct PlayerAttribute : RoleAttribute {
  float Gas = 0;  // of the partner in her first style
  int GasBase = 0;
  int Knife = 0, KnifeBase = 0, MAXKnife = 0;  // in her second style
  RECORD(PlayerAttribute, Gas, GasBase, Knife, KnifeBase, MAXKnife)

  void SetBaseValue(const PlayerLevelTable& row);
  // Takes the level and its base values; life, gas, knives and experience stay.
  void InitLevelAttribute(int newLevel);
};

}  // namespace QV
