#include "player/player.h"

namespace QV {

REGISTER(Player)

int Player::CharacterId() const {
  PATCHABLE(Player::CharacterId);
  return static_cast<int>(playerId);
}

std::string Player::CharacterName() const {
  PATCHABLE(Player::CharacterName);
  return nameOf(playerId);
}

std::string Player::GetModelPath() const {
  PATCHABLE(Player::GetModelPath);
  return "Animation\\角色\\Player\\" + CharacterName() + "\\vantri";
}

}  // namespace QV
