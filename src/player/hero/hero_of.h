// Finds the hero that a collider belongs to.
#pragma once

#include "engine/physics/collider.h"
#include "framework/names.h"

namespace QV {

class Hero;

// Returns null for all other colliders. Do not compare names or ids instead: other objects may share them.
Hero* HeroOf(const Collider& collider);
// True only for the hero's trigger. His body is a second collider.
inline bool IsHeroTrigger(const Collider& collider) { return collider.trigger() && HeroOf(collider); }

}  // namespace QV
