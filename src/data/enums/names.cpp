/*
 * Applies NAMES_OF to each enumeration in GAME_ENUMS. The headers above supply the members, so a
 * header that defines a newly listed enumeration has to be included here too.
 */
#include "data/enums/bearing.h"
#include "data/enums/characters.h"
#include "data/enums/enemies.h"
#include "data/enums/equipment.h"
#include "data/enums/fighting.h"
#include "data/enums/game.h"
#include "data/enums/head_words.h"
#include "data/enums/items.h"
#include "data/enums/languages.h"
#include "data/enums/maps.h"
#include "data/enums/motions.h"
#include "data/enums/players.h"
#include "data/enums/rooms.h"
#include "data/enums/screens.h"
#include "data/enums/states.h"
#include "data/enums/story.h"

namespace QV {

FOR_EACH_FIELD(NAMES_OF, GAME_ENUMS)

}  // namespace QV
