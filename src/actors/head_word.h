// The comic words over people's heads.
#pragma once

#include "data/enums/names.h"

namespace engine {
class Object;
}

namespace QV {

// Out of the pool, in the player's language, with letters as large as its picture allows. It still needs its place; null
// without a pool.
engine::Object* TakeHeadWord(EHeadWord word);

}  // namespace QV
