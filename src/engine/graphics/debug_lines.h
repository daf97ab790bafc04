// Thin lines in the world, over everything else, that vanish on their own: for developers.
#pragma once

#include "engine/math/vector.h"

namespace engine {

// Stays for so many seconds of game time, and one frame at least.
void DrawDebugLine(Vec3 from, Vec3 to, const Color& color, float seconds);

}  // namespace engine
