/*
 * Tells the shared Space when a body is enabled or disabled.
 */
#include "engine/physics/body.h"

#include "engine/physics/space.h"

namespace engine {

void Body::OnEnable() { Space::Get().Enabled(*this); }
void Body::OnDisable() { Space::Get().Disabled(*this); }

}  // namespace engine
