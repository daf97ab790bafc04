#include "framework/geometry/map_plane.h"

#include "engine/core/patch.h"

namespace QV {

int MapPlane::Order(int order) { return order - static_cast<int>(mapZ * 100); }

}  // namespace QV
