// The comic words over people's heads.
#pragma once

#include "data/enums/names.h"
#include "engine/math/vector.h"

namespace QV {

// In the player's language, with letters as large as its picture allows. Size 0: as the picture comes.
void ShowWord(EHeadWord word, engine::Vec3 place, float size = 0);

}  // namespace QV
