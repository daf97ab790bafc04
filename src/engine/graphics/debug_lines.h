// Thin debug lines in the world, drawn over everything else.
#pragma once

#include "engine/math/vector.h"

namespace engine {

// Shows a line for `seconds` of game time, at least one frame.
void DrawDebugLine(Vec3 from, Vec3 to, const Color& color, float seconds);

}  // namespace engine
