// Shows a 3D mesh that follows bones. Light falls from above; there are no shadows.
#pragma once

#include "engine/graphics/renderer.h"
#include "engine/math/mesh.h"

namespace engine {

class SkinnedMeshRenderer : public Renderer {
 public:
  std::shared_ptr<Mesh> mesh;
  std::vector<Ref<Object>> bones;  // in the order of the mesh's bones; empty: the mesh follows its object
  // One for each part of the mesh; null: solid, in its plain colour.
  std::vector<std::shared_ptr<Material>> materials;
  bool castsShadows = true, receivesShadows = true;  // stored, without effect
  RECORD(SkinnedMeshRenderer, mesh, bones, materials, castsShadows, receivesShadows)

  Bounds LocalBounds() const { return mesh ? mesh->bounds() : Bounds(); }  // of the mesh in its rest pose
  void Draw(DrawList& list, const Camera& camera) override;

 private:
  std::vector<Vec3> Placed() const;  // the vertices in the world
};

}  // namespace engine
