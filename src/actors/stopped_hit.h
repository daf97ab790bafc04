// What shows that somebody was struck while time is stopped.
#pragma once

#include "actors/character.h"

namespace QV {

// The player sees the hit counted, and a cut that stays until whoever got it hides it. Null without a picture.
Object* MarkStoppedHit(const Character& struck);

}  // namespace QV
