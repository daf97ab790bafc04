// Finds a readable place for a speech bubble.
#pragma once

#include <vector>

#include "engine/math/vector.h"
#include "framework/names.h"

namespace QV {

// Returns the nearest position for the area that is inside the view, clear of the obstacles and within reach of the
// speaker. Without such a position, the one that hides least.
Vec2 FreePlace(const Rect& area, const Rect& view, float speaker, const std::vector<Rect>& obstacles);

}  // namespace QV
