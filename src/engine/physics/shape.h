// The geometry behind colliders and casts.
#pragma once

#include <box2d/b2_collision.h>

#include <vector>

#include "engine/math/vector.h"

namespace engine {

inline b2Vec2 ToBox2d(Vec2 v) { return {v.x, v.y}; }
inline Vec2 FromBox2d(b2Vec2 v) { return {v.x, v.y}; }

// A line through the points, as thick as the radius on each side. A closed shape repeats its first point; a
// circle is its centre, given twice.
struct Shape {
  enum class Inside { None, Convex, Any };

  std::vector<b2Vec2> points;
  float radius = 0;
  Inside inside = Inside::None;

  // Computed by Measure from the fields above.
  b2AABB core{};         // bounding box of the points
  bool upright = false;  // fills its core: a circle, or a box that is not rotated

  static Shape Circle(Vec2 center, float radius) { return Shape().SetCircle(center, radius); }
  static Shape Box(Vec2 center, Vec2 size, float degrees = 0) {
    return Shape().SetBox(center, size, degrees);
  }
  Shape& SetCircle(Vec2 center, float radius);
  Shape& SetBox(Vec2 center, Vec2 size, float degrees = 0);
  Shape& Measure();  // call after changing the points directly

  bool Empty() const { return points.size() < 2; }
  bool IsCircle() const { return inside == Inside::Convex && points.size() == 2; }
  b2Vec2 Center() const;  // of a circle or box
  b2AABB Bounds() const {
    return {core.lowerBound - b2Vec2{radius, radius}, core.upperBound + b2Vec2{radius, radius}};
  }
  bool Contains(b2Vec2 point) const;  // ignores the radius
};

bool Overlap(const Shape& a, const Shape& b);

struct Touch {
  b2Vec2 point{0, 0};   // on the standing shape
  b2Vec2 normal{0, 0};  // from there toward the moving shape
  float distance = 0;   // travelled
};
// Finds where the moving circle or box first touches the standing shape. Returns false when it does not.
bool Cast(const Shape& standing, const Shape& moving, b2Vec2 travel, Touch& first);

// The shortest move that takes a circle out of a wall; zero when they do not overlap.
b2Vec2 WayOut(const Shape& wall, b2Vec2 center, float radius);

}  // namespace engine
