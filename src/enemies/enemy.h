// A character that fights the player's side.
#pragma once

#include "actors/role_character.h"

namespace QV {

class Enemy : public RoleCharacter {
 public:
  EEnemyId enemyId = EEnemyId::None;
  RECORD(Enemy, enemyId)

  int level = 1;
  float hpKeRate = 0;  // share of its life that it lacks from the start
  ERoleState lastSkill = ERoleState::None;

  int CharacterId() const override;
  std::string CharacterName() const override;
  std::string GetModelPath() const override;
};

}  // namespace QV
