// Questions about what stands where. Answers see every object as it is placed and switched right now.
//
// Each cast returns every collider that it seeks and meets, triggers too, in the order in which it meets them;
// disabled ones never. What it overlaps where it starts comes first, the nearest to its centre leading, with
// distance 0 and the point of the collider nearest to that centre: the centre itself when it lies inside.
#pragma once

#include <functional>

#include "engine/core/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"

namespace engine {

struct Hit {
  Ref<Collider> collider;
  Vec2 point;          // on the collider
  Vec2 normal;         // from that point toward what was cast; zero when its centre started inside
  float distance = 0;  // travelled before they touched
  RECORD(Hit, collider, point, normal, distance)
};

inline const std::uint32_t kCastLayers = ~LayerMask("IgnoreCasts");

// Whom a cast looks for. In a crowd, passing over the others is far cheaper than sorting them out afterwards.
struct Sought {
  std::uint32_t layers = kCastLayers;
  std::function<bool(const Collider&)> test = {};  // only looks: it must not cast, nor change anything
};

// Without travel these tell what overlaps the shape where it is.
std::vector<Hit> CastCircle(Vec2 center, float radius, Vec2 travel = {}, const Sought& sought = {});
std::vector<Hit> CastBox(Vec2 center, Vec2 size, float degrees, Vec2 travel = {}, const Sought& sought = {});
std::vector<Hit> CastSegment(Vec2 from, Vec2 to, const Sought& sought = {});

// The same, into a list of the caller's: one that is kept saves the memory.
void CastCircle(std::vector<Hit>& hits, Vec2 center, float radius, Vec2 travel = {},
                const Sought& sought = {});
void CastBox(std::vector<Hit>& hits, Vec2 center, Vec2 size, float degrees, Vec2 travel = {},
             const Sought& sought = {});
void CastSegment(std::vector<Hit>& hits, Vec2 from, Vec2 to, const Sought& sought = {});

// Where a circle gets that is moved so: along walls, and never through one. Without travel: the nearest place where it
// stands free.
Vec2 MoveCircle(Vec2 center, float radius, Vec2 travel = {});

// What lies under a point: for the pointer.
inline std::vector<Hit> CollidersAt(Vec2 point, const Sought& sought = {}) {
  return CastSegment(point, point, sought);
}

}  // namespace engine
