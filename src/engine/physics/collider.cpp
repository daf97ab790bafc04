/*
 * Reports a collider's changes to Space and builds its shape in the world. Each subclass supplies
 * LocalShape; WorldShape then adds the offset and applies the object's matrix, and Bounds measures
 * the result.
 */
#include "engine/physics/collider.h"

#include "engine/physics/space.h"

namespace engine {

Collider::Collider() : shape_(std::make_unique<Shape>()) {}
Collider::~Collider() = default;

void Collider::Changed() {
  // Changes made while inactive go unreported; OnEnable calls this again, which makes up for them.
  if (Active()) Space::Get().Changed(*this);
}
void Collider::OnDisable() { Space::Get().Disabled(*this); }
void Collider::OnDestroy() { Space::Get().Destroyed(*this); }

Rect Collider::Bounds() const {
  const Shape shape = WorldShape();
  if (shape.Empty()) return {object().position().x, object().position().y, 0, 0};
  const b2AABB box = shape.Bounds();
  const b2Vec2 size = box.upperBound - box.lowerBound;
  return {box.lowerBound.x, box.lowerBound.y, size.x, size.y};
}

Shape Collider::WorldShape() const {
  const Mat4& place = object().LocalToWorld();
  const Vec2 x = place.Vector({1, 0}).XY(), y = place.Vector({0, 1}).XY();
  if (std::abs(Cross(x, y)) < 1e-8f) return {};  // a scale of 0, or rotated edge-on
  Shape shape = LocalShape();
  for (b2Vec2& point : shape.points) point = ToBox2d(place.Point(FromBox2d(point) + offset_).XY());
  // The points take an uneven scale, but a radius has one value: scales of 2 and 3 turn 0.5 into
  // 1.5.
  shape.radius *= std::max(x.Length(), y.Length());
  shape.Measure();
  return shape;
}

Shape CircleCollider::LocalShape() const { return Shape::Circle({}, radius_); }
Shape BoxCollider::LocalShape() const { return Shape::Box({}, size_); }

Shape EdgeCollider::LocalShape() const {
  Shape shape;
  for (const Vec2 point : points_) shape.points.push_back(ToBox2d(point));
  return shape;
}

Shape PolygonCollider::LocalShape() const {
  Shape shape;
  for (const Vec2 point : points_) shape.points.push_back(ToBox2d(point));
  // Contains needs the closing edge: three corners become four points.
  if (!points_.empty()) shape.points.push_back(ToBox2d(points_.front()));
  if (filled_) shape.inside = Shape::Inside::Any;
  return shape;
}

}  // namespace engine
