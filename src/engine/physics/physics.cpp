/*
 * Answers casts and circle moves. A cast fills the shared shape `moving`; FindHits then asks Space
 * for the colliders near its path, filters and tests them, sorts the contacts and writes them as
 * hits. `moving` and `found` are shared by all calls, so a cast started from within `sought.test`
 * would overwrite the one in progress.
 */
#include "engine/physics/physics.h"

#include <algorithm>

#include "engine/physics/space.h"

namespace engine {

namespace {

// The shape that is cast, kept to reuse its memory.
Shape moving;

struct Found {
  Collider* collider;
  Touch touch;
  float fromCenter;  // squared

  // Overlapping colliders tie at distance 0, so the squared distance from the centre decides: 1
  // comes before 4. The serial settles remaining ties, so the order does not depend on that of the
  // search.
  bool operator<(const Found& other) const {
    if (touch.distance != other.touch.distance) return touch.distance < other.touch.distance;
    if (fromCenter != other.fromCenter) return fromCenter < other.fromCenter;
    return collider->Serial() < other.collider->Serial();
  }
};
std::vector<Found> found;

bool IsSought(const Collider& c, const Sought& sought) {
  return (sought.layers >> c.object().layer & 1) && (!sought.test || sought.test(c)) && c.Active();
}

void FindHits(std::vector<Hit>& hits, const Shape& shape, Vec2 travel, const Sought& sought) {
  const b2Vec2 way = ToBox2d(travel), center = shape.Center();
  b2AABB swept = shape.Bounds();
  // Covers the whole way: a circle of radius 1 at x 0 that travels 5 to the right gives x from -1
  // to 6.
  swept.Combine({swept.lowerBound + way, swept.upperBound + way});
  found.clear();
  const auto look = [&](Collider& c) {
    Touch touch;
    if (IsSought(c, sought) && Cast(Space::ShapeOf(c), shape, way, touch))
      found.push_back({&c, touch, (touch.point - center).LengthSquared()});
  };
  Space::Get().EachIn(swept, look);
  std::sort(found.begin(), found.end());
  hits.clear();
  for (const auto& [collider, touch, fromCenter] : found)
    hits.push_back({collider, FromBox2d(touch.point), FromBox2d(touch.normal), touch.distance});
}

}  // namespace

void CastCircle(std::vector<Hit>& hits, Vec2 center, float radius, Vec2 travel, const Sought& sought) {
  FindHits(hits, moving.SetCircle(center, radius), travel, sought);
}
void CastBox(std::vector<Hit>& hits, Vec2 center, Vec2 size, float degrees, Vec2 travel,
             const Sought& sought) {
  FindHits(hits, moving.SetBox(center, size, degrees), travel, sought);
}
void CastSegment(std::vector<Hit>& hits, Vec2 from, Vec2 to, const Sought& sought) {
  // A circle of radius 0 is a point, and its path is the segment; with equal ends it finds what
  // lies under that point.
  FindHits(hits, moving.SetCircle(from, 0), to - from, sought);
}

Vec2 MoveCircle(Vec2 center, float radius, Vec2 travel) {
  // Without a radius, walls are ignored.
  if (radius <= 0) return center + travel;
  const Shape& circle = moving.SetCircle(center, radius);
  return center + FromBox2d(Space::Get().Travel({&circle}, ToBox2d(travel)));
}

std::vector<Hit> CastCircle(Vec2 center, float radius, Vec2 travel, const Sought& sought) {
  std::vector<Hit> hits;
  CastCircle(hits, center, radius, travel, sought);
  return hits;
}
std::vector<Hit> CastBox(Vec2 center, Vec2 size, float degrees, Vec2 travel, const Sought& sought) {
  std::vector<Hit> hits;
  CastBox(hits, center, size, degrees, travel, sought);
  return hits;
}
std::vector<Hit> CastSegment(Vec2 from, Vec2 to, const Sought& sought) {
  std::vector<Hit> hits;
  CastSegment(hits, from, to, sought);
  return hits;
}

}  // namespace engine
