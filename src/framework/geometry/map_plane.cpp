/*
 * Lowers sorting orders as mapZ grows: at 1.5, order 50 becomes -100.
 */
#include "framework/geometry/map_plane.h"

namespace QV {

int MapPlane::Order(int order) { return order - static_cast<int>(mapZ * 100); }

}  // namespace QV
