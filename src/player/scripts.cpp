// What scripts reach of the player's characters.
#include "engine/core/reachable.h"
#include "player/hero/doll.h"
#include "player/player_service.h"

namespace QV {

REACHABLE(Player, info)
REACHABLE(PlayerService, Hero, VodEziz, characterControlled)
REACHABLE(Doll, dollIndex, usable, explodeFlag, activeTimeCount)

}  // namespace QV
