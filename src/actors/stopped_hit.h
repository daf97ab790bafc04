// The mark of a hit during a time stop.
#pragma once

#include "actors/character.h"

namespace QV {

// Counts the hit on the screen, and returns a cut shown on the struck character. The caller hides the cut when time
// goes on. Null when its template is missing.
Object* MarkStoppedHit(const Character& struck);

}  // namespace QV
