// An enemy in one file, content/Enemies/老鼠.enemy.json. It is named as in EEnemyId:
//
//   {
//     "name": "老鼠",                                         as players read it
//     "EnemyTable": {"blood": 30, "attackDamage": 6},        its numbers at level 1,
//     "EnemyLevelTable": {"hpAdd": 8, "atkAdd": 1},          and what each further level adds
//     "physics": {"被攻击": {"attackDuration": 0.4}},         what it does, by state: see EnemyPhysics
//     "skills": {"技能1": {"attackRangeA": 1.7}},             and EnemySkill
//     "dropConfigs": [{"weight": 1}],
//     "aiSetting": {"attackDistance": 1.5},
//     "character": {"Crab": {}},                             its class and whatever else differs from the template
//                                                            Prefabs/Characters/Enemy; may be left out
//     "model": {"Animator": {"rig": "Animation/rat"}, …}     its look, a template. Rooms need it to hold this enemy
//   }
//
// The packer puts each part where the game looks for it: into the tables, into Data/role.gdata, or into a template.
#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <string>

#include "engine/assets/described_json.h"

namespace pack {

struct Enemy {
  std::string name;
  int id = 0;
  engine::Json source;
  std::map<std::string, engine::Json> records;    // what to add to record files, by their paths
  std::map<std::string, engine::Json> templates;  // "character" and "model"

  std::string CharacterPath() const { return "Prefabs/Characters/Enemy/" + name; }
  std::string ModelPath() const { return "Animation/角色/Enemy/" + name + "/vantri"; }
};

// Throws a DataError that names the place in the file.
Enemy ReadEnemy(const std::string& name, engine::Json source);

// Throws a DataError unless the enemy can be hit, can die, and can use each skill in its file. Call it after its
// templates are packed.
void CheckFighter(const Enemy& enemy);

}  // namespace pack
