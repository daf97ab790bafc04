// Is this the hero's?
#pragma once

#include "engine/physics/collider.h"
#include "framework/names.h"

namespace QV {

class Hero;

// Whom the collider belongs to, or null. Others may bear his name, and have his number in theirs.
Hero* HeroOf(const Collider& collider);

}  // namespace QV
