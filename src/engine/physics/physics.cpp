#include "engine/physics/physics.h"

#include <algorithm>
#include <tuple>

#include "engine/physics/space.h"

namespace engine {

REGISTER(Hit)

namespace {

// What is cast, in memory that is kept for the next cast.
Shape moving;

void FindHits(std::vector<Hit>& hits, const Shape& shape, Vec2 travel, std::uint32_t layers) {
  hits.clear();
  const b2Vec2 way = ToBox2d(travel);
  b2AABB swept = shape.Bounds();
  swept.Combine({swept.lowerBound + way, swept.upperBound + way});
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
}

}  // namespace

void CastCircle(std::vector<Hit>& hits, Vec2 center, float radius, Vec2 travel, std::uint32_t layers) {
  FindHits(hits, moving.SetCircle(center, radius), travel, layers);
}
void CastBox(std::vector<Hit>& hits, Vec2 center, Vec2 size, float degrees, Vec2 travel,
             std::uint32_t layers) {
  FindHits(hits, moving.SetBox(center, size, degrees), travel, layers);
}
void CastSegment(std::vector<Hit>& hits, Vec2 from, Vec2 to, std::uint32_t layers) {
  FindHits(hits, moving.SetCircle(from, 0), to - from, layers);
}

std::vector<Hit> CastCircle(Vec2 center, float radius, Vec2 travel, std::uint32_t layers) {
  std::vector<Hit> hits;
  CastCircle(hits, center, radius, travel, layers);
  return hits;
}
std::vector<Hit> CastBox(Vec2 center, Vec2 size, float degrees, Vec2 travel, std::uint32_t layers) {
  std::vector<Hit> hits;
  CastBox(hits, center, size, degrees, travel, layers);
  return hits;
}
std::vector<Hit> CastSegment(Vec2 from, Vec2 to, std::uint32_t layers) {
  std::vector<Hit> hits;
  CastSegment(hits, from, to, layers);
  return hits;
}

}  // namespace engine
