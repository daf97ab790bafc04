// Collision queries. They see every object in its current position and state.
//
// Each cast returns all enabled colliders that it hits and that `sought` allows, triggers too, the nearest
// first. Colliders that overlap the shape at its start have distance 0. They are sorted by their distance
// from its centre, and `point` is their point nearest to it: the centre itself when it lies inside.
#pragma once

#include <functional>

#include "engine/core/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"

namespace engine {

struct Hit {
  Ref<Collider> collider;
  Vec2 point;          // on the collider
  Vec2 normal;         // from that point toward the cast shape; zero when its centre started inside
  float distance = 0;  // travelled before the contact
  RECORD(Hit, collider, point, normal, distance)
};

inline const std::uint32_t kCastLayers = ~LayerMask("IgnoreCasts");

// Filters what a cast finds. In a crowd this is far cheaper than filtering the result.
struct Sought {
  std::uint32_t layers = kCastLayers;
  std::function<bool(const Collider&)> test = {};  // must neither cast nor change anything
};

// Without `travel`, these return what overlaps the shape in its place.
std::vector<Hit> CastCircle(Vec2 center, float radius, Vec2 travel = {}, const Sought& sought = {});
std::vector<Hit> CastBox(Vec2 center, Vec2 size, float degrees, Vec2 travel = {}, const Sought& sought = {});
std::vector<Hit> CastSegment(Vec2 from, Vec2 to, const Sought& sought = {});

// The same, into the caller's list; reusing a list saves memory allocations.
void CastCircle(std::vector<Hit>& hits, Vec2 center, float radius, Vec2 travel = {},
                const Sought& sought = {});
void CastBox(std::vector<Hit>& hits, Vec2 center, Vec2 size, float degrees, Vec2 travel = {},
             const Sought& sought = {});
void CastSegment(std::vector<Hit>& hits, Vec2 from, Vec2 to, const Sought& sought = {});

// Returns where a circle ends that is moved by `travel`: it slides along walls and never passes through one.
// Without `travel`: the nearest free place.
Vec2 MoveCircle(Vec2 center, float radius, Vec2 travel = {});

// All colliders under a point, such as the pointer.
inline std::vector<Hit> CollidersAt(Vec2 point, const Sought& sought = {}) {
  return CastSegment(point, point, sought);
}

}  // namespace engine
