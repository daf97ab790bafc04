// A character's attributes: level, life, attack and defence.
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
  float DEFBase = 0;  // share of harm absorbed
  float MaxDEF = 0;
  float MissRateBase = 0;
  int MoveSpeedBase = 0, ATKSpeedBase = 0;
  float ToughnessBase = 0;  // a hit of this percent of the full life staggers
  int ShieldBase = 0;
  RECORD(RoleAttribute, characterId, Level, NowExp, LevelExp, HP, HPBase, ATKBase, ATKAddition, DEFBase,
         MaxDEF, MissRateBase, MoveSpeedBase, ATKSpeedBase, ToughnessBase, ShieldBase)

  int GetATK() const;
  // Returns the harm left after defence, rounded; negative when the defence exceeds 100 percent.
  int CalculateATK(int atkValue, float defIncrease) const;
  // True when a hit makes the character stagger.
  bool IsHardStraight(int beATK, float toughnessIncrease, int totalMaxHp) const;
  static void LogInfo(const std::string& info);  // only while QVConfig::LogCalculationEnable is set
};

struct PlayerAttribute : RoleAttribute {
  float Gas = 0;  // of the partner in her first style
  int GasBase = 0;
  int Knife = 0, KnifeBase = 0, MAXKnife = 0;  // in her second style
  RECORD(PlayerAttribute, Gas, GasBase, Knife, KnifeBase, MAXKnife)

  void SetBaseValue(const PlayerLevelTable& row);
  // Sets the level and its base values. Life, gas, knives and experience stay.
  void InitLevelAttribute(int newLevel);
};

}  // namespace QV
