// Finds the hero that a collider belongs to.
#pragma once

#include "engine/physics/collider.h"
#include "framework/names.h"

namespace QV {

class Hero;

// Returns null for all other colliders. Do not compare names or ids instead: other objects may share them.
Hero* HeroOf(const Collider& collider);

}  // namespace QV
