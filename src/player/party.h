// Who of the player's people is in play, and what they wear.
#pragma once

#include "data/enums/names.h"

namespace QV {

class Player;
struct PlayerInfo;

struct Party {
  // That one plays in place of the hero or the partner. False when it is one of them, and when it cannot come.
  static bool Replace(EPlayerId next);
  // Somebody wears something else, or his weapon was made better: nobody lives on what he took off, the screen shows it,
  // and the two may be a pair now.
  static void WornChanged();
  // What the save keeps of that one: the partner is one person in all of her styles.
  static std::vector<PlayerInfo*> RecordsOf(EPlayerId who);

 private:
  static bool EnterFor(Player& before, EPlayerId next);
};

}  // namespace QV
