// Shows a mesh in space, carried by bones. Light falls from above; there are no shadows.
#pragma once

#include "engine/graphics/renderer.h"
#include "engine/math/mesh.h"

namespace engine {

class SkinnedMeshRenderer : public Renderer {
 public:
  std::shared_ptr<Mesh> mesh;
  std::vector<Ref<Object>>
      bones;  // as the mesh numbers them; without any it stands in the object's own space
  std::vector<std::shared_ptr<Material>>
      materials;  // one for each part of the mesh; null: solid, in its plain colour
  bool castsShadows = true, receivesShadows = true;  // for a renderer with shadows
  RECORD(SkinnedMeshRenderer, mesh, bones, materials, castsShadows, receivesShadows)

  Bounds LocalBounds() const { return mesh ? mesh->bounds() : Bounds(); }  // as the mesh was made
  void Draw(DrawList& list, const Camera& camera) override;

 private:
  std::vector<Vec3> Placed() const;  // the vertices in the world
};

}  // namespace engine
