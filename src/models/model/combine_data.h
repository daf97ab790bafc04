// Meshes, materials and bones for the renderer that shows all skins of a model.
#pragma once

#include <vector>

#include "engine/graphics/skinned_mesh_renderer.h"
#include "engine/types/lent.h"
#include "framework/names.h"

namespace Lodra {

class LDModelSkin;

class LDModelCombineData : public Lent {
 public:
  // One entry for each part of a mesh; Bones has those of the whole mesh for each part.
  std::vector<Mesh::Piece> CombineInstances;
  std::vector<std::shared_ptr<Material>> Materials;
  std::vector<Ref<Object>> Bones;
  std::shared_ptr<Mesh> SharedMesh;  // the mesh that was added last
  LDModelSkin* ModelSkin = nullptr;  // the skin that this data belongs to
  // Set when all data comes from one renderer, whose mesh is then used unchanged.
  Ref<SkinnedMeshRenderer> SkinRender;

  bool IsValid() const;  // true when there is something to combine
  void Clear();
  void CombineData(const LDModelCombineData& data);
  // Shows the combined mesh on the target, with copies of the materials.
  void SetSkinRender(SkinnedMeshRenderer& target) const;
};

}  // namespace Lodra
