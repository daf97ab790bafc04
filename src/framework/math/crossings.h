// Intersections of lines in the plane. Without an intersection the result is (0, 0).
#pragma once

#include "engine/math/vector.h"
#include "framework/names.h"

namespace QVFw::MathUtil {

// Segments of equal slope never cross, nor do those of opposite slope.
bool CrossPoint(Vec2 p0, Vec2 p1, Vec2 q0, Vec2 q1, Vec2& c);

// Where a segment crosses the sides of a quadrilateral or an axis-aligned rectangle: the point nearest to its
// start. A segment inside crosses nothing.
bool GetNearestCrossPoint(Vec2 p0, Vec2 p1, Vec2 r0, Vec2 r1, Vec2 r2, Vec2 r3, Vec2& pos);
bool GetNearestCrossPoint(Vec2 src, Vec2 dst, Vec2 min, Vec2 max, Vec2& cross);

// Writes where the lines through P1, P2 and through P3, P4 cross. Returns 1 when that is inside both segments, else 0;
// always 0 when one of them is vertical or horizontal. Returns -1 and writes nothing when the lines are parallel.
int UE_2DIntersectSS(float& Px, float& Py, float P1x, float P1y, float P2x, float P2y, float P3x, float P3y,
                     float P4x, float P4y);

}  // namespace QVFw::MathUtil
