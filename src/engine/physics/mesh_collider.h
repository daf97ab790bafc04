// Walls and floors for what looks at the world in three dimensions. Bodies, triggers and the casts of the plane do not
// notice them.
#pragma once

#include <optional>

#include "engine/core/layers.h"
#include "engine/core/listed.h"
#include "engine/math/mesh.h"

namespace engine {

class MeshCollider : public Listed<MeshCollider> {
 public:
  std::shared_ptr<Mesh> mesh;  // in the object's space
  RECORD(MeshCollider, mesh)
};

struct SpaceHit {
  Ref<MeshCollider> collider;
  Vec3 point;
  float distance = 0;  // from the start
};

// The first thing that the line meets, from either side of its triangles.
std::optional<SpaceHit> CastLine(Vec3 from, Vec3 to, std::uint32_t layers = kAllLayers);

}  // namespace engine
