#include "engine/physics/shape.h"

#include <box2d/b2_distance.h>

#include <algorithm>
#include <limits>

namespace engine {
namespace {

constexpr float kTouching = 1e-4f;  // closer than this is touching
constexpr float kFar = std::numeric_limits<float>::max();

b2AABB Around(const b2Vec2* points, std::size_t count, float radius) {
  b2AABB box{points[0], points[0]};
  for (std::size_t i = 1; i < count; ++i) box.Combine({points[i], points[i]});
  box.lowerBound -= {radius, radius};
  box.upperBound += {radius, radius};
  return box;
}

// A convex part of a shape.
struct Piece {
  const b2Vec2* points;
  std::size_t count;
  float radius;
};

template <class Visit>
void EachPieceIn(const b2AABB& region, const Shape& shape, Visit visit) {
  const std::size_t edges = shape.points.size() - 1;
  if (shape.inside == Shape::Inside::Convex) return visit(Piece{shape.points.data(), edges, shape.radius});
  for (std::size_t i = 0; i < edges; ++i)
    if (b2TestOverlap(Around(&shape.points[i], 2, shape.radius), region))
      visit(Piece{&shape.points[i], 2, shape.radius});
}

struct Gap {
  b2Vec2 point;   // on the rim of the first piece
  b2Vec2 normal;  // toward the second; zero when they overlap even without their radii
  float width;    // negative when the rims overlap
};

Gap Across(b2Vec2 onA, b2Vec2 onB, float radii, float radiusOfA) {
  b2Vec2 normal = onB - onA;
  const float distance = normal.Length();
  if (normal.Normalize() == 0) normal.SetZero();
  return {onA + radiusOfA * normal, normal, distance - radii};
}

Gap Between(const Piece& a, const Piece& b, b2Vec2 shiftOfB = b2Vec2_zero) {
  const float radii = a.radius + b.radius;
  if (a.count == 1 && b.count == 1)
    return Across(*a.points, *b.points + shiftOfB, radii, a.radius);  // circles
  b2DistanceInput input;
  input.proxyA.Set(a.points, static_cast<int32>(a.count), 0);
  input.proxyB.Set(b.points, static_cast<int32>(b.count), 0);
  input.transformA.SetIdentity();
  input.transformB.Set(shiftOfB, 0);
  input.useRadii = false;
  b2SimplexCache cache;
  cache.count = 0;
  b2DistanceOutput output;
  b2Distance(&output, &cache, &input);
  return Across(output.pointA, output.pointB, radii, a.radius);
}

// Conservative advancement: moves on by as much as is surely free, until the gap is closed. b2ShapeCast is no
// alternative: it pads shapes by up to a hundredth of a unit and does not work where they already touch.
bool CastPiece(const Piece& standing, const Piece& moving, b2Vec2 direction, float length, Touch& touch) {
  for (int step = 0; step < 32; ++step) {
    const Gap gap = Between(standing, moving, touch.distance * direction);
    touch.point = gap.point;
    if (step > 0 && gap.width < kTouching) return true;  // rounding went too far: keep the last normal
    touch.normal = gap.normal;
    const float approach = -b2Dot(gap.normal, direction);
    if (approach <= 0) return false;
    touch.distance += std::max(gap.width, 0.0f) / approach;
    if (touch.distance > length) return false;
  }
  return false;
}

// The point of a shape that is nearest to the centre of another one that overlaps it.
Touch Nearest(const Shape& shape, const Shape& to) {
  const b2Vec2 center = to.Center();
  if (shape.Contains(center)) return {center};
  Touch touch{center};
  float best = kFar;
  EachPieceIn(to.Bounds(), shape, [&](const Piece& piece) {
    const Gap gap = Between(piece, {&center, 1, 0});
    if (gap.width >= best) return;
    best = gap.width;
    touch = gap.width > 0 ? Touch{gap.point, gap.normal} : Touch{center};
  });
  return touch;
}

b2Vec2 NearestOnEdge(b2Vec2 a, b2Vec2 b, b2Vec2 to) {
  const b2Vec2 along = b - a;
  const float squared = along.LengthSquared();
  return squared > 0 ? a + std::clamp(b2Dot(to - a, along) / squared, 0.0f, 1.0f) * along : a;
}

}  // namespace

Shape& Shape::SetCircle(Vec2 center, float newRadius) {
  points.assign(2, ToBox2d(center));
  radius = std::max(newRadius, 0.0f);
  inside = Inside::Convex;
  return Measure();
}

Shape& Shape::SetBox(Vec2 center, Vec2 size, float degrees) {
  const Vec2 x = Direction(degrees) * (size.x / 2), y = Direction(degrees + 90) * (size.y / 2);
  const b2Vec2 first = ToBox2d(center - x - y);
  points = {first, ToBox2d(center + x - y), ToBox2d(center + x + y), ToBox2d(center - x + y), first};
  radius = 0;
  inside = Inside::Convex;
  return Measure();
}

Shape& Shape::Measure() {
  if (Empty()) return *this;
  core = Around(points.data(), points.size(), 0);
  const auto alongAxis = [this](std::size_t to) {
    const b2Vec2 edge = b2Abs(points[to] - points[to - 1]);
    return std::min(edge.x, edge.y) < kTouching;
  };
  upright = inside == Inside::Convex && (IsCircle() || (alongAxis(1) && alongAxis(2)));
  return *this;
}

b2Vec2 Shape::Center() const { return 0.5f * (points[0] + points[points.size() / 2]); }

bool Shape::Contains(b2Vec2 p) const {
  bool odd = false;  // true for an odd number of edges to the right
  if (inside == Inside::None) return odd;
  for (std::size_t i = 1; i < points.size(); ++i) {
    const b2Vec2 a = points[i - 1], b = points[i];
    if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y)) odd = !odd;
  }
  return odd;
}

bool Overlap(const Shape& a, const Shape& b) {
  if (a.upright && b.upright) {  // fast, for roles: in a crowd each meets every other
    const b2Vec2 apart = b2Max(a.core.lowerBound - b.core.upperBound, b.core.lowerBound - a.core.upperBound);
    const float radii = a.radius + b.radius;
    return b2Max(apart, {0, 0}).LengthSquared() <= radii * radii;
  }
  const b2AABB aroundA = a.Bounds(), aroundB = b.Bounds();
  if (!b2TestOverlap(aroundA, aroundB)) return false;
  if (a.Contains(b.points[0]) || b.Contains(a.points[0])) return true;
  bool meet = false;
  EachPieceIn(aroundB, a, [&](const Piece& pieceOfA) {
    EachPieceIn(aroundA, b,
                [&](const Piece& pieceOfB) { meet = meet || Between(pieceOfA, pieceOfB).width <= 0; });
  });
  return meet;
}

bool Cast(const Shape& standing, const Shape& moving, b2Vec2 travel, Touch& first) {
  if (Overlap(standing, moving)) {
    first = Nearest(standing, moving);
    return true;
  }
  b2Vec2 direction = travel;
  float length = direction.Normalize();
  if (length == 0) return false;
  b2AABB swept = moving.Bounds();
  swept.Combine({swept.lowerBound + travel, swept.upperBound + travel});
  bool met = false;
  EachPieceIn(swept, standing, [&](const Piece& piece) {
    Touch touch;
    const Piece whole{moving.points.data(), moving.points.size() - 1, moving.radius};
    if (!CastPiece(piece, whole, direction, length, touch)) return;
    met = true;
    length = touch.distance;  // later ones have to be nearer
    first = touch;
  });
  return met;
}

b2Vec2 WayOut(const Shape& wall, b2Vec2 center, float radius) {
  b2Vec2 nearest{0, 0}, side{0, 1};
  float distance = kFar;
  for (std::size_t i = 1; i < wall.points.size(); ++i) {
    const b2Vec2 on = NearestOnEdge(wall.points[i - 1], wall.points[i], center);
    const float away = b2Distance(on, center);
    if (away >= distance) continue;
    distance = away;
    nearest = on;
    side = b2Cross(wall.points[i] - wall.points[i - 1], 1);
  }
  const bool inside = wall.Contains(center);
  const float depth = radius + wall.radius + (inside ? distance : -distance);
  if (depth < kTouching) return b2Vec2_zero;

  b2Vec2 out = inside ? nearest - center : center - nearest;
  if (out.Normalize() > 0) return depth * out;
  if (side.Normalize() == 0) side = {0, 1};  // in the very middle of a circle
  return (wall.Contains(center + kTouching * side) ? -depth : depth) * side;
}

}  // namespace engine
