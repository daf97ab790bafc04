/*
 * Builds, compares, transforms and hits axis-aligned boxes. Nearly every test is made for x, y and
 * z separately through kAxes and combined: boxes overlap when they do so on each axis, and a ray
 * hits when its stretches inside the three pairs of faces have a part in common. Boxes are taken
 * apart into their min and max corners for this, and Bounds::Between puts results together again.
 */
#include "framework/math/boxes.h"

#include <limits>

#include "framework/geometry/aabb.h"

namespace QVFw {

namespace MathUtil {
namespace {

constexpr float Vec3::*kAxes[] = {&Vec3::x, &Vec3::y, &Vec3::z};

template <class Test>
bool OnEachAxis(Test test) {
  // Stops at the first axis that fails.
  return std::all_of(std::begin(kAxes), std::end(kAxes), test);
}

bool IsFlat(Vec3 size) {
  // Negated as a whole, so one thin axis is enough: a size of (5, 0.005, 5) is flat.
  return !OnEachAxis([&](auto axis) { return std::abs(size.*axis) > 0.01f; });
}

}  // namespace

Bounds DimensionToBound(Vec3 dim, BoundOriginType type) {
  switch (type) {
    case BoundOriginType::BOT_BOTTOM_CENTER:
      // A dim of (2, 4, 6) gives the center (0, 2, 0), so the box stands on the origin, from 0 to
      // 4 in y.
      return {{0, dim.y / 2, 0}, dim};
    case BoundOriginType::BOT_LEFT_BOTTOM:
      return {dim / 2, dim};
    default:
      return {{}, dim};
  }
}

bool Bound0ContainsBound1(const Bounds& bound0, const Bounds& bound1) {
  // Two opposite corners are enough, since the others combine their coordinates.
  return BoundContainsPoint(bound0, bound1.min()) && BoundContainsPoint(bound0, bound1.max());
}

bool BoundContainsPoint(const Bounds& bound, Vec3 pos) {
  const Vec3 min = bound.min(), max = bound.max();
  return OnEachAxis([&](auto axis) { return pos.*axis >= min.*axis && pos.*axis <= max.*axis; });
}

bool BoundIntersect(const Bounds& bound0, const Bounds& bound1) {
  const Vec3 min0 = bound0.min(), max0 = bound0.max(), min1 = bound1.min(), max1 = bound1.max();
  return OnEachAxis([&](auto axis) { return min0.*axis <= max1.*axis && max0.*axis >= min1.*axis; });
}

bool BoundIntersect(const Bounds& bound0, const Bounds& bound1, Bounds& intersectBounds) {
  const Vec3 min0 = bound0.min(), max0 = bound0.max(), min1 = bound1.min(), max1 = bound1.max();
  Vec3 low, high;
  for (const auto axis : kAxes) {
    low.*axis = std::max(min0.*axis, min1.*axis);
    high.*axis = std::min(max0.*axis, max1.*axis);
  }
  // Strict, unlike the overload above: boxes from 0 to 2 and from 2 to 4 in x give low = high = 2
  // and have no intersection to write.
  if (!OnEachAxis([&](auto axis) { return low.*axis < high.*axis; })) return false;
  intersectBounds = Bounds::Between(low, high);
  return true;
}

bool IsBoundsInvalide(const Bounds& bd) { return IsFlat(bd.size); }
bool IsAABBInvalide(const AABB& aabb) { return IsFlat(aabb.Extents); }

Bounds TransformBounds(const Mat4& tm, const Bounds& bd) {
  AABB around;
  around.Clear();
  for (int corner = 0; corner < 8; ++corner) {
    // The three bits of corner choose the sides: 5 is binary 101, thus +x, -y, +z. A rotation can
    // make any corner the outermost, so all eight are needed. A square of side 2 turned by 45
    // degrees gets a box about 2.83 wide.
    const Vec3 side{corner & 1 ? 0.5f : -0.5f, corner & 2 ? 0.5f : -0.5f, corner & 4 ? 0.5f : -0.5f};
    around.AddVertex(tm.Point(bd.center + bd.size * side));
  }
  return Bounds::Between(around.Mins, around.Maxs);
}

Bounds TransformBounds(const Object* tm, const Bounds& bd) {
  return tm ? TransformBounds(tm->LocalToWorld(), bd) : bd;
}

Bounds InverseTransformBounds(const Object* tm, const Bounds& bd) {
  return tm ? TransformBounds(tm->LocalToWorld().Inverse(), bd) : bd;
}

bool RaycastBound(const Ray& ray, const Bounds& bound) {
  float distance;
  return RaycastBound(ray, bound, distance);
}

bool RaycastBound(const Ray& ray, const Bounds& bound, float& distance) {
  const Vec3 direction = ray.direction.Normalized(), min = bound.min(), max = bound.max();
  // Starting at 0 ignores what lies behind the origin: such a box has a negative leave and is
  // missed.
  float enter = 0, leave = std::numeric_limits<float>::max();
  for (const auto axis : kAxes) {
    const float from = ray.origin.*axis, speed = direction.*axis;
    // A ray parallel to these faces never reaches them, and dividing by 0 would spoil the limits.
    // It stays between them or misses.
    if (speed == 0) {
      if (from < min.*axis || from > max.*axis) return false;
      continue;
    }
    // From x = -5 along +x, faces at -1 and 1 give 4 and 6, so enter becomes 4. A negative speed
    // swaps the two, hence min and max below.
    const float first = (min.*axis - from) / speed, second = (max.*axis - from) / speed;
    enter = std::max(enter, std::min(first, second));
    leave = std::min(leave, std::max(first, second));
  }
  if (enter > leave) return false;
  distance = enter;
  return true;
}

}  // namespace MathUtil
}  // namespace QVFw
