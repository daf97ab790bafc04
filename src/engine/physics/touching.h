// Who stands in a trigger now. Whoever remembers it from the callbacks gets it wrong as soon as one of them is missed.
#pragma once

#include "engine/physics/collider.h"

namespace engine {

// Whom the colliders on that object meet at this moment, as triggers do. The oldest comes first.
std::vector<Ref<Collider>> Touching(const Object& object);

}  // namespace engine
