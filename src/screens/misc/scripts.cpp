// Gives scripts access to single screens.
#include "engine/core/makeable.h"
#include "screens/misc/ui_game_over.h"

namespace QV {

MAKEABLE(GameOverInfo)

}  // namespace QV
