// Weapons: their attacks, and their state in a save.
#pragma once

#include "data/characters/attack.h"
#include "data/items/strengthening.h"

struct EquipTable;
struct ItemTable;

namespace QV {

// One character's attacks with one weapon. Created on request, never stored.
struct WeaponConfig : engine::Record {
  std::uint32_t weaponItemId = 0;
  EWeaponType weaponType = {};
  const ItemTable* itemTable = nullptr;
  const EquipTable* equipTable = nullptr;
  std::vector<std::shared_ptr<PlayerPhysics>> weaponAttackList;  // one for each state that uses it
  RECORD(WeaponConfig, weaponItemId, weaponType, weaponAttackList)

  // Both return null when there is none.
  std::shared_ptr<PlayerPhysics> GetWeaponAttack(ERoleState roleState) const;
  std::shared_ptr<PlayerPhysics> GetMagazineAttack() const;  // the only one with a magazine
};

struct WeaponInfo : engine::Record {
  std::uint32_t weaponItemId = 0;
  int bulletCount = 0, bulletCapacity = 0;  // -1 and 0 unless it is a gun
  engine::OrderedSet<int> strengthenOpenSet;
  int strengthenLine = 0;
  engine::Dictionary<int, int> strengthenInfo;  // how often each step was taken, by its id
  std::shared_ptr<Equip> equipAttribute;        // sum of the steps taken; null before the first
  engine::OrderedSet<EBuff> equipBuffSet;
  RECORD(WeaponInfo, weaponItemId, bulletCount, bulletCapacity, strengthenOpenSet, strengthenLine,
         strengthenInfo, equipAttribute, equipBuffSet)

  void ResetInfo(const PlayerPhysics* weaponAttack);  // removes all strengthening, fills the magazine
  void FullBullet();

  std::shared_ptr<EquipStrengthenConfig> GetStrengthenConfig() const;  // null when it cannot be strengthened
  int GetStrengthenInfo(int id) const;
  void UpdateStrengthenInfo(int id);  // takes the step once more
  void UpdateEquipAttribute(int id);
  // For a saved game: steps may give more or less than when they were taken. The magazine never gets smaller.
  void RenewEquipAttribute(const PlayerPhysics* weaponAttack);
  void SetStrengthenOpen(int id, int strengthenCount);  // opens the steps that follow
  void AddStrengthenOpen(int id);
  bool CheckStrengthenOpen(int id) const;
};

struct PlayerWeaponInfo : engine::Record {
  engine::Dictionary<std::uint32_t, std::shared_ptr<WeaponInfo>> data;
  RECORD(PlayerWeaponInfo, data)

  // Does nothing for a known weapon.
  void Init(std::uint32_t weaponItemId, const PlayerPhysics* weaponAttack);
  std::shared_ptr<WeaponInfo> GetInfo(std::uint32_t weaponItemId) const;
};

struct WeaponData : engine::Record {
  engine::Dictionary<int, std::shared_ptr<PlayerWeaponInfo>> infoDic;  // by player
  RECORD(WeaponData, infoDic)

  void InitWeapon(int playerId, std::uint32_t weaponItemId, const PlayerPhysics* weaponAttack);
  std::shared_ptr<WeaponInfo> GetInfo(int playerId,
                                      std::uint32_t weaponItemId) const;  // null when there is none
};

}  // namespace QV
