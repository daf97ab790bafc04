/*
 * Finds where segments cross each other or the outline of a quadrilateral or rectangle. The
 * rectangle version first discards segments that cannot touch a side, then hands its corners to
 * the quadrilateral version, which calls CrossPoint for each side and keeps the nearest hit.
 * UE_2DIntersectSS is a separate calculation with its own tolerances and treats the ends of
 * segments differently.
 */
#include "framework/math/crossings.h"

#include <iterator>

namespace QVFw::MathUtil {
namespace {

bool IsZero(float f) { return std::abs(f) <= 0.01f; }

bool HasSameSlope(float u0, float u1, float v0, float v1) {
  // Comparing absolute values makes slopes of 1 and -1 count as the same.
  return !IsZero(u0) && !IsZero(v0) && IsZero(std::abs(u1 / u0) - std::abs(v1 / v0));
}

// The small margin lets segments that meet at an end cross.
bool IsInSegment(float k) { return k > -0.00001f && k < 1.00001f; }

}  // namespace

bool CrossPoint(Vec2 p0, Vec2 p1, Vec2 q0, Vec2 q1, Vec2& c) {
  c = {};
  const Vec2 u = p1 - p0, v = q1 - q0;
  // Compares squared lengths, so segments up to about 0.1 long are rejected.
  if (IsZero(u.SquaredLength()) || IsZero(v.SquaredLength())) return false;
  if ((IsZero(u.x) && IsZero(v.x)) || (IsZero(u.y) && IsZero(v.y))) return false;
  if (HasSameSlope(u.x, u.y, v.x, v.y) || HasSameSlope(u.y, u.x, v.y, v.x)) return false;
  const float d = Cross(u, v);
  if (IsZero(d)) return false;
  // For (0,0)-(4,0) and (1,-1)-(1,3), d is 16 and s is 4 / 16 = 0.25, which gives the point (1,
  // 0).
  const float s = Cross(q0 - p0, v) / d;
  const Vec2 at = p0 + u * s;
  // Divides by the y part for a nearly vertical q; v.y cannot be near zero then, because v passed
  // the length check.
  const float r = IsZero(v.x) ? (at.y - q0.y) / v.y : (at.x - q0.x) / v.x;
  if (!IsInSegment(s) || !IsInSegment(r)) return false;
  c = at;
  return true;
}

bool GetNearestCrossPoint(Vec2 p0, Vec2 p1, Vec2 r0, Vec2 r1, Vec2 r2, Vec2 r3, Vec2& pos) {
  pos = {};
  bool found = false;
  // Repeating r0 closes the outline.
  const Vec2 corners[] = {r0, r1, r2, r3, r0};
  for (std::size_t side = 0; side + 1 < std::size(corners); ++side) {
    Vec2 at;
    if (!CrossPoint(p0, p1, corners[side], corners[side + 1], at)) continue;
    // Until something is found, pos is only a placeholder and must not be compared. On a tie the
    // earlier side wins.
    if (found && (at - p0).SquaredLength() >= (pos - p0).SquaredLength()) continue;
    pos = at;
    found = true;
  }
  return found;
}

bool GetNearestCrossPoint(Vec2 src, Vec2 dst, Vec2 min, Vec2 max, Vec2& cross) {
  cross = {};
  const auto inside = [&](Vec2 p) { return p.x > min.x && p.x < max.x && p.y > min.y && p.y < max.y; };
  if (std::max(src.x, dst.x) < min.x || std::min(src.x, dst.x) > max.x || std::max(src.y, dst.y) < min.y ||
      std::min(src.y, dst.y) > max.y || (inside(src) && inside(dst)))
    return false;
  // The corners go around the rectangle, so that neighbors form sides and not diagonals.
  return GetNearestCrossPoint(src, dst, min, {max.x, min.y}, max, {min.x, max.y}, cross);
}

int UE_2DIntersectSS(float& Px, float& Py, float P1x, float P1y, float P2x, float P2y, float P3x, float P3y,
                     float P4x, float P4y) {
  const auto between = [](float from, float to) { return std::abs(to - from) < 0.01f ? 0 : to - from; };
  const float x12 = between(P1x, P2x), y12 = between(P1y, P2y);
  const float x34 = between(P3x, P4x), y34 = between(P3y, P4y);
  const float a = x12 * y34, b = y12 * x34;
  if (std::abs(a - b) <= 0.01f) return -1;
  Py = (between(P1x, P3x) * y12 * y34 + a * P1y - b * P3y) / (a - b);
  // Uses a line that is not horizontal, to avoid dividing by zero.
  Px = std::abs(y12) > 0.01f ? P1x + x12 * between(P1y, Py) / y12 : P3x + x34 * between(P3y, Py) / y34;
  // Distances to the two ends have opposite signs only strictly between them; at an end the
  // product is 0.
  const auto inside = [&](float at, float from, float to) { return between(from, at) * between(to, at) < 0; };
  return inside(Px, P1x, P2x) && inside(Py, P1y, P2y) && inside(Py, P3y, P4y) && inside(Px, P3x, P4x);
}

}  // namespace QVFw::MathUtil
