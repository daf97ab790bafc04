#include "data/characters/character_config.h"

#include "data/characters/weapons.h"
#include "data/lookup.h"
#include "data/tables/characters.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"

namespace QV {

REGISTER(BasicAttack, PlayerPhysics, PlayerSkill, EnemyPhysics, EnemySkill)

static float RangeOf(const std::shared_ptr<BasicAttack>& skill) { return skill ? skill->attackRangeA : -1; }

const PlayerLevelTable* PlayerConfigItem::GetPlayerLevelTable(int level) const {
  const bool known = level >= 1 && level <= static_cast<int>(playerLevelTables.size());
  return known ? playerLevelTables[level - 1] : nullptr;
}

std::shared_ptr<PlayerSkill> PlayerConfigItem::GetSkill(ERoleState roleState) const {
  return data::FindBy(skills, &BasicAttack::roleState, roleState);
}

float PlayerConfigItem::GetSkillAttackRange(ERoleState roleState) const {
  return RangeOf(GetSkill(roleState));
}

std::shared_ptr<WeaponConfig> PlayerConfigItem::GetWeaponConfig(std::uint32_t weaponItemId) const {
  auto weapon = std::make_shared<WeaponConfig>();
  weapon->weaponItemId = weaponItemId;
  weapon->itemTable = ConfigDataManager::GetDataById<ItemTable>(weaponItemId);
  weapon->equipTable = ConfigDataManager::GetDataById<EquipTable>(weaponItemId);
  if (weapon->equipTable) weapon->weaponType = static_cast<EWeaponType>(weapon->equipTable->weaponType);
  for (const auto& attack : physics)
    if (attack && attack->weaponItemId == static_cast<int>(weaponItemId))
      weapon->weaponAttackList.push_back(attack);
  return weapon;
}

std::shared_ptr<ClonableObject> PlayerConfigItem::DepthClone() const {
  auto copy = ClonableObject::DepthClone();
  static_cast<PlayerConfigItem&>(*copy).playerLevelTables = playerLevelTables;
  return copy;
}

std::shared_ptr<EnemySkill> EnemyConfigItem::GetSkill(ERoleState roleState) const {
  return data::FindBy(skills, &BasicAttack::roleState, roleState);
}

float EnemyConfigItem::GetAttackRange(ERoleState roleState) const { return RangeOf(GetSkill(roleState)); }

std::shared_ptr<ClonableObject> EnemyConfigItem::DepthClone() const {
  auto copy = ClonableObject::DepthClone();
  static_cast<EnemyConfigItem&>(*copy).enemyTable = enemyTable;
  return copy;
}

}  // namespace QV
