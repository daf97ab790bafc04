// The file "Data/equipStrengthen.gdata": the strengthening steps of each weapon, as a tree.
#pragma once

#include "data/enums/names.h"
#include "data/record.h"

namespace QV {

// The bonuses of one step, or the sum of several.
struct Equip : engine::Record {
  int HP = 0, HpMax = 0;
  float AtkBuff = 0, CritRate = 0, CritDamage = 0;
  float MoveSpeed = 0, ATKSpeed = 0, Toughness = 0;
  int ShieldValue = 0;
  float MissRate = 0, DizzyTime = 0;
  int BulletCapacity = 0;
  int BulletCapacityRatio = 0;  // multiplies the capacity so far
  float HitRangeRate = 0, Def = 0;
  EBuff buff = {};
  float explodeAtkBuff = 0, dropAtkBuff = 0;
  bool reduceEnemySpeed = false;
  float attackAgainBuff = 0;
  int shootingCount = 0;
  bool allowQuickShooting = false;
  float quickDurationReduce = 0;
  bool openExplodeRemain = false, openDropHarm = false, openFrozen = false;
  bool dodgeFullBullet = false, critDodgeCD = false;
  RECORD(Equip, HP, HpMax, AtkBuff, CritRate, CritDamage, MoveSpeed, ATKSpeed, Toughness, ShieldValue,
         MissRate, DizzyTime, BulletCapacity, BulletCapacityRatio, HitRangeRate, Def, buff, explodeAtkBuff,
         dropAtkBuff, reduceEnemySpeed, attackAgainBuff, shootingCount, allowQuickShooting,
         quickDurationReduce, openExplodeRemain, openDropHarm, openFrozen, dodgeFullBullet, critDodgeCD)
};

struct MaterialItem : engine::Record {
  std::uint32_t id = 0;
  int number = 0;
  RECORD(MaterialItem, id, number)
};

struct EquipStrengthen : ClonableObject {
  int id = 0;          // unique in its tree
  int totalCount = 0;  // how often it can be taken
  std::string name = "新强化", describe;
  std::vector<int> children;  // the steps that it opens
  Equip attribute;
  std::vector<MaterialItem> material;  // what it costs each time
  int gold = 0;
  bool opened = false;     // available from the beginning
  int line = 0;            // a weapon follows one line; 0: part of every line
  bool fixedLine = false;  // taking it decides the weapon's line
  int openLevel = 0;       // needed level of the hero
  bool strengthenable = false;
  RECORD(EquipStrengthen, id, totalCount, name, describe, children, attribute, material, gold, opened, line,
         fixedLine, openLevel, strengthenable)
};

struct EquipStrengthenConfig : engine::Record {
  std::uint32_t equipId = 0;
  std::vector<std::shared_ptr<EquipStrengthen>> list;
  int selectedIndex = 0;  // in the editor
  RECORD(EquipStrengthenConfig, equipId, list, selectedIndex)

  std::shared_ptr<EquipStrengthen> GetEquipStrengthen(int id) const;  // null when there is none
  int GetIndexById(int id) const;                                     // -1 when there is none
  int GetNewId() const;
};

struct EquipStrengthenData : engine::Record {
  engine::Dictionary<std::uint32_t, std::shared_ptr<EquipStrengthenConfig>> data;  // by weapon
  std::uint32_t seletedEquipId = 0;                                                // in the editor
  RECORD(EquipStrengthenData, data, seletedEquipId)

  std::shared_ptr<EquipStrengthenConfig> GetConfig(std::uint32_t equipId) const;  // null when there is none
};

}  // namespace QV
