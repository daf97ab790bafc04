// Axis-aligned boxes in space.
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

// Where the origin of a box from DimensionToBound is.
NAMED_ENUM(BoundOriginType, BOT_CENTER = 0, BOT_BOTTOM_CENTER = 1, BOT_LEFT_BOTTOM = 2)
Bounds DimensionToBound(Vec3 dim, BoundOriginType type);

// Points on its faces belong to a box.
bool Bound0ContainsBound1(const Bounds& bound0, const Bounds& bound1);
bool BoundContainsPoint(const Bounds& bound, Vec3 pos);
bool BoundIntersect(const Bounds& bound0, const Bounds& bound1);
// Writes the intersection of both. Returns false and writes nothing when they do not overlap or only touch.
bool BoundIntersect(const Bounds& bound0, const Bounds& bound1, Bounds& intersectBounds);
// True when the box is flat: at most 0.01 in some direction.
bool IsBoundsInvalide(const Bounds& bd);
bool IsAABBInvalide(const AABB& aabb);  // the same for half the size

// Returns the axis-aligned box around the transformed box. Without an object the box stays as it is.
Bounds TransformBounds(const Mat4& tm, const Bounds& bd);
Bounds TransformBounds(const Object* tm, const Bounds& bd);
Bounds InverseTransformBounds(const Object* tm, const Bounds& bd);

// The distance is 0 when the ray starts inside.
bool RaycastBound(const Ray& ray, const Bounds& bound);
bool RaycastBound(const Ray& ray, const Bounds& bound, float& distance);

}  // namespace MathUtil
}  // namespace QVFw
