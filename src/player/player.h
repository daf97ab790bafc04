// A character of the player's side: the hero or the partner. What it is worth stands in the save.
#pragma once

#include "actors/role_character.h"
#include "data/characters/player_info.h"

namespace QV {

class Player : public RoleCharacter {
 public:
  EPlayerId playerId = EPlayerId::None;
  RECORD(Player, playerId)

  std::shared_ptr<PlayerInfo> info;  // null when the save does not know the character

  int CharacterId() const override;
  std::string CharacterName() const override;
  std::string GetModelPath() const override;
};

}  // namespace QV
