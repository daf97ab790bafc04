// Where lines of the plane cross. A crossing that there is not is (0, 0).
#pragma once

#include "engine/math/vector.h"
#include "framework/names.h"

namespace QVFw::MathUtil {

// Segments of equal slope never cross, nor do those of equal and opposite slope.
bool CrossPoint(Vec2 p0, Vec2 p1, Vec2 q0, Vec2 q1, Vec2& c);

// With the sides of a quadrilateral or an upright rectangle: the crossing nearest to the first point. A line
// that lies inside crosses nothing.
bool GetNearestCrossPoint(Vec2 p0, Vec2 p1, Vec2 r0, Vec2 r1, Vec2 r2, Vec2 r3, Vec2& pos);
bool GetNearestCrossPoint(Vec2 src, Vec2 dst, Vec2 min, Vec2 max, Vec2& cross);

// Where the lines through P1, P2 and through P3, P4 cross. 1 when that is inside of both segments, of which an
// upright or level one has no inside; else 0; -1, and nothing written, when they run alongside each other.
int UE_2DIntersectSS(float& Px, float& Py, float P1x, float P1y, float P2x, float P2y, float P3x, float P3y,
                     float P4x, float P4y);

}  // namespace QVFw::MathUtil
