// The player's characters in a save.
#pragma once

#include "data/characters/attributes.h"
#include "data/characters/buffs.h"
#include "data/characters/skills.h"
#include "data/enums/names.h"
#include "data/items/slots.h"
#include "data/items/strengthening.h"

namespace QV {

struct WeaponData;

struct PlayerInfo : RoleInfo {
  EPlayerId playerId = {};
  PlayerAttribute attr;
  std::vector<std::shared_ptr<Equip>> equip;  // nothing uses it
  std::uint32_t weaponId = 0, refitId = 0;    // items; 0: no refitted weapon
  float harmCount = 0;                        // energy for the special attack
  OrnamentInfo ornament;
  PocketInfo pocket;
  std::shared_ptr<SkillInfo> skill;  // the partner's; null for heroes
  RECORD(PlayerInfo, playerId, attr, equip, weaponId, refitId, harmCount, ornament, pocket, skill)

  static std::shared_ptr<PlayerInfo> Create(EPlayerId playerId);
  int GetMaxHp(const WeaponData& weaponData) const;     // including weapon, ornaments and buffs
  float GetLearned(EVodEzizAttribute attribute) const;  // what the learned levels add; 0 without any
  int MostGas() const, MostKnives() const;              // the partner's maximum
};

struct PlayerData : engine::Record {
  engine::Dictionary<EPlayerId, std::shared_ptr<PlayerInfo>> infoDic;
  int goldCoin = 0;
  float keCount = 0;
  RECORD(PlayerData, infoDic, goldCoin, keCount)
};

// The player's own nature, in the order of EAttributeType.
struct CharacterStyle : ClonableObject {
  int jieTou = 0, liXing = 0, reXue = 0, touQie = 0, ganXing = 0, kanJia = 0;
  RECORD(CharacterStyle, jieTou, liXing, reXue, touQie, ganXing, kanJia)
};

}  // namespace QV
