/*
 * Computes angles in the plane and tests points against ovals, sectors and rectangles. IsInRange
 * combines a distance with the angle from IsInAngle, while IsRectangleRange splits the way to the
 * target into parts along and across the direction.
 */
#include "framework/geometry/map_plane.h"
#include "framework/geometry/qv_graphic.h"

namespace QV {

// --- Angles

float QVGraphic::GetVectorAngle(Vec3 a, Vec3 b) {
  // Rounding can push the product slightly past 1, where acos would return NaN.
  return std::acos(std::clamp(Dot(a, b), -1.0f, 1.0f)) / kDegrees;
}

float QVGraphic::IsInAngle(Vec3 my, Vec3 target, float offset) {
  return GetVectorAngle(Direction(offset), (target - my).Normalized());
}

bool QVGraphic::IsInFront(Vec3 my, Vec3 target, float angle) {
  // Only the sign matters, so no length needs to be 1. A target exactly to the side is not in
  // front.
  return Dot((target - my).XY(), Direction(angle)) > 0;
}

float QVGraphic::LineToStartXAngle(Vec3 start, Vec3 end) { return AngleOf((end - start).Normalized().XY()); }

float QVGraphic::JoystickAxisAngle(float h, float v) { return AngleOf({h, v}); }

Vec3 QVGraphic::GetAnglePosOfDistance(Vec3 from, float angle, float distance) {
  return from + Direction(angle) * distance;
}

float QVGraphic::GetOvalLen(float range, float angle) {
  // A range of 3 reaches 3 at 0 degrees and 2 at 90.
  return (Direction(angle) * Vec2{range, range / MapPlane::ovalLWTextureRatio}).Length();
}

float QVGraphic::GetOvalAngle(float angle) {
  const float t = std::tan(angle * kDegrees), k = MapPlane::ovalLWTextureRatio;
  // Adds the difference of the two angles, by the tangent formula, instead of taking the
  // arctangent of the scaled tangent; this keeps results beyond 90 degrees in their quadrant. 45
  // becomes about 56.3, and 135 about 123.7.
  return angle + std::atan(t * (k - 1) / (t * t * k + 1)) / kDegrees;
}

// --- Ranges

bool QVGraphic::IsInOval(Vec2 point, Vec2 centerPoint, float x, float y) {
  const Vec2 away = centerPoint - point;
  // With a half width or height of 0 the sum is infinite or NaN, so the oval holds no point.
  return away.x * away.x / (x * x) + away.y * away.y / (y * y) < 1;
}

bool QVGraphic::IsInRange(const Object* my, Vec3 Target, float SkillDistance, float SkillAngle,
                          float offset) {
  PATCHABLE_STATIC(QVGraphic::IsInRange, my, Target, SkillDistance, SkillAngle, offset);
  const Vec3 from = my->position();
  // A target at the very same position counts as 90 degrees off, so only sectors of 180 degrees or
  // more include it.
  return Distance(from, Target) < SkillDistance && IsInAngle(from, Target, offset) <= SkillAngle * 0.5f;
}

bool QVGraphic::IsRectangleRange(const Object* form, Vec3 Target, float length, float width, float offset) {
  PATCHABLE_STATIC(QVGraphic::IsRectangleRange, form, Target, length, width, offset);
  const Vec2 ahead = Direction(offset), way = (Target - form->position()).XY();
  const float along = Dot(way, ahead);
  // As `ahead` has length 1, the two products are distances: for offset 0 and a way of (4, -1), 4
  // along and 1 across.
  return along > 0 && along < length && std::abs(Cross(ahead, way)) <= width;
}

}  // namespace QV
