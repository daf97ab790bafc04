// The file "Data/role.gdata": attacks, skills and AI settings of all fighting characters.
#pragma once

#include "data/characters/attack.h"
#include "data/items/items.h"

struct EnemyTable;
struct PlayerLevelTable;

namespace QV {

struct WeaponConfig;

struct AISetting : engine::Record {
  float attackDistance = 0;     // greatest distance for attacks
  float attackInterval = 0;     // seconds between two attacks, roughly
  float stayTime = 0;           // seconds of a pause; its use depends on the character
  bool forbiddeMoving = false;  // never walks towards its target
  bool allowConfront = false;   // faces its target between attacks, instead of moving about
  RECORD(AISetting, attackDistance, attackInterval, stayTime, forbiddeMoving, allowConfront)
};

// One possible drop of an enemy or a resource. Weight 2 is drawn twice as often as weight 1.
struct DropConfig : engine::Record {
  std::vector<std::shared_ptr<ItemData>> dropItems;
  int weight = 1;
  RECORD(DropConfig, dropItems, weight)
};

struct PlayerConfigItem : ClonableObject {
  std::vector<const PlayerLevelTable*> playerLevelTables;  // from level 1; not stored, the loader links them

  std::vector<std::shared_ptr<PlayerSkill>> skills;
  std::vector<std::shared_ptr<PlayerPhysics>> physics;  // of all weapons
  AISetting aiSetting;
  RECORD(PlayerConfigItem, skills, physics, aiSetting)

  const PlayerLevelTable* GetPlayerLevelTable(int level) const;  // null outside the known levels
  std::shared_ptr<PlayerSkill> GetSkill(ERoleState roleState) const;
  float GetSkillAttackRange(ERoleState roleState) const;  // -1 without such a skill
  // Returns the character's attacks with that weapon. Never null; a new object at each call.
  std::shared_ptr<WeaponConfig> GetWeaponConfig(std::uint32_t weaponItemId) const;
  std::shared_ptr<ClonableObject> DepthClone() const override;
};

struct EnemyConfigItem : ClonableObject {
  const EnemyTable* enemyTable = nullptr;  // not stored, the loader links it

  std::vector<std::shared_ptr<EnemyPhysics>> physics;
  std::vector<std::shared_ptr<EnemySkill>> skills;
  std::vector<std::shared_ptr<DropConfig>> dropConfigs;
  AISetting aiSetting;
  RECORD(EnemyConfigItem, physics, skills, dropConfigs, aiSetting)

  std::shared_ptr<EnemySkill> GetSkill(ERoleState roleState) const;
  float GetAttackRange(ERoleState roleState) const;  // -1 without such a skill
  std::shared_ptr<ClonableObject> DepthClone() const override;
};

struct PlayerConfig : engine::Record {
  int selectedCharacter = 0;  // in the editor
  engine::Dictionary<int, std::shared_ptr<PlayerConfigItem>> data;
  float chainsRange = 5;  // greatest distance between hero and partner for the chain
  float xingYingRange = 5;
  RECORD(PlayerConfig, selectedCharacter, data, chainsRange, xingYingRange)
};

struct EnemyConfig : engine::Record {
  int selectedCharacter = 0;  // in the editor
  engine::Dictionary<int, std::shared_ptr<EnemyConfigItem>> data;
  RECORD(EnemyConfig, selectedCharacter, data)
};

struct CharacterConfig : engine::Record {
  PlayerConfig player;
  EnemyConfig enemy;
  RECORD(CharacterConfig, player, enemy)
};

}  // namespace QV
