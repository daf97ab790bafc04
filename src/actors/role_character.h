// A character that acts and fights: the hero, the partner, enemies.
#pragma once

#include "actors/character.h"

namespace QV {

class RoleCharacter : public Character {
 public:
  RECORD(RoleCharacter)
};

}  // namespace QV
