// The comic words over people's heads.
#pragma once

#include "data/enums/names.h"
#include "engine/math/vector.h"

namespace QV {

// Shows the word in the player's language, with letters that fit its picture. Size 0 keeps the template's size.
void ShowWord(EHeadWord word, engine::Vec3 place, float size = 0);

}  // namespace QV
