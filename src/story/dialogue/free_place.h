// Where a bubble can be read.
#pragma once

#include <vector>

#include "engine/math/vector.h"
#include "framework/names.h"

namespace QV {

// The nearest place for the area inside the view, beside or above what is in the way, from where the bubble still reaches
// its speaker. Where there is none, as little as possible is hidden.
Vec2 FreePlace(const Rect& area, const Rect& view, float speaker, const std::vector<Rect>& inTheWay);

}  // namespace QV
