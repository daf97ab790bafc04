// Upright boxes in space.
#pragma once

#include "engine/core/object.h"
#include "engine/math/bounds.h"
#include "framework/names.h"

namespace QVFw {

class AABB;

struct Ray {
  Vec3 origin, direction;  // of any length
  RECORD(Ray, origin, direction)
};

namespace MathUtil {

// Where a box that is built from its size has its origin.
NAMED_ENUM(BoundOriginType, BOT_CENTER = 0, BOT_BOTTOM_CENTER = 1, BOT_LEFT_BOTTOM = 2)
Bounds DimensionToBound(Vec3 dim, BoundOriginType type);

// Faces belong to the box.
bool Bound0ContainsBound1(const Bounds& bound0, const Bounds& bound1);
bool BoundContainsPoint(const Bounds& bound, Vec3 pos);
bool BoundIntersect(const Bounds& bound0, const Bounds& bound1);
// What both have in common; false, and nothing written, when they only touch.
bool BoundIntersect(const Bounds& bound0, const Bounds& bound1, Bounds& intersectBounds);
// Whether it is flat: less than about 0.01 in some direction.
bool IsBoundsInvalide(const Bounds& bd);
bool IsAABBInvalide(const AABB& aabb);  // the same for half of its size

// The box around the moved box. Without an object it stays as it is.
Bounds TransformBounds(const Mat4& tm, const Bounds& bd);
Bounds TransformBounds(const Object* tm, const Bounds& bd);
Bounds InverseTransformBounds(const Object* tm, const Bounds& bd);

// The distance is 0 from within.
bool RaycastBound(const Ray& ray, const Bounds& bound);
bool RaycastBound(const Ray& ray, const Bounds& bound, float& distance);

}  // namespace MathUtil
}  // namespace QVFw
