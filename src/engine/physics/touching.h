// Which colliders are in a trigger now. A list kept from enter and exit events goes wrong as soon as one is missed.
#pragma once

#include "engine/physics/collider.h"

namespace engine {

// Returns every collider that those on the object meet now, by the rules for triggers, the oldest first.
std::vector<Ref<Collider>> Touching(const Object& object);

}  // namespace engine
