#include "engine/physics/physics.h"

#include <algorithm>
#include <tuple>

#include "engine/physics/space.h"

namespace engine {

REGISTER(Hit)

namespace {

std::vector<Hit> HitsOf(const Shape& shape, Vec2 travel, std::uint32_t layers) {
  const b2Vec2 way = ToBox2d(travel);
  b2AABB swept = shape.Bounds();
  swept.Combine({swept.lowerBound + way, swept.upperBound + way});
  std::vector<Hit> hits;
  Space::Get().EachIn(swept, [&](Collider& c) {
    Touch touch;
    if (!c.Active() || !(layers >> c.object().layer & 1)) return;
    if (Cast(Space::ShapeOf(c), shape, way, touch))
      hits.push_back({&c, FromBox2d(touch.point), FromBox2d(touch.normal), touch.distance});
  });
  const Vec2 center = FromBox2d(shape.Center());
  std::sort(hits.begin(), hits.end(), [&](const Hit& a, const Hit& b) {
    const auto order = [&](const Hit& h) {
      return std::tuple(h.distance, (h.point - center).SquaredLength(), h.collider->Serial());
    };
    return order(a) < order(b);
  });
  return hits;
}

}  // namespace

std::vector<Hit> CastCircle(Vec2 center, float radius, Vec2 travel, std::uint32_t layers) {
  return HitsOf(Shape::Circle(center, radius), travel, layers);
}
std::vector<Hit> CastBox(Vec2 center, Vec2 size, float degrees, Vec2 travel, std::uint32_t layers) {
  return HitsOf(Shape::Box(center, size, degrees), travel, layers);
}
std::vector<Hit> CastSegment(Vec2 from, Vec2 to, std::uint32_t layers) {
  return HitsOf(Shape::Circle(from, 0), to - from, layers);
}

}  // namespace engine
