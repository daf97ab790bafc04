// Replaces characters of the player's team and applies changes of their equipment.
#pragma once

#include "data/enums/names.h"

namespace QV {

class Player;
struct PlayerInfo;

struct Party {
  // Replaces the hero or the partner by `next`. False when `next` is already in the team or cannot be created.
  static bool Replace(EPlayerId next);
  // Call after ornaments or weapon upgrades changed: clamps life to the new maximum, updates skills and screens, and
  // checks for paired ornaments.
  static void WornChanged();
  // Returns the save records of `who`. All styles of the partner count as one person.
  static std::vector<PlayerInfo*> RecordsOf(EPlayerId who);

 private:
  static bool SwapIn(Player& before, EPlayerId next);
};

}  // namespace QV
