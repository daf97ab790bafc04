// Walls and floors in 3D, found only by CastLine. Bodies, triggers and 2D casts ignore them.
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

// Returns the first mesh that the line hits, from either side of its triangles.
std::optional<SpaceHit> CastLine(Vec3 from, Vec3 to, std::uint32_t layers = kAllLayers);

}  // namespace engine
