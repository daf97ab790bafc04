// The meshes that are combined in the one renderer that shows all skins of a model.
#pragma once

#include <vector>

#include "engine/types/lent.h"
#include "engine/graphics/skinned_mesh_renderer.h"
#include "framework/names.h"

namespace Lodra {

class LDModelSkin;

class LDModelCombineData : public Lent {
 public:
  // For each part of a mesh: the part, its material and the bones of the whole mesh.
  std::vector<Mesh::Piece> CombineInstances;
  std::vector<std::shared_ptr<Material>> Materials;
  std::vector<Ref<Object>> Bones;
  std::shared_ptr<Mesh> SharedMesh;  // the mesh that was added last
  LDModelSkin* ModelSkin = nullptr;  // the skin that this data belongs to
  // Set when all data comes from one renderer: its mesh is used as it is.
  Ref<SkinnedMeshRenderer> SkinRender;

  bool IsValid() const;  // true when there is something to combine
  void Clear();
  void CombineData(const LDModelCombineData& data);
  // Shows the combined mesh on the target, with copies of the materials.
  void SetSkinRender(SkinnedMeshRenderer& target) const;
};

}  // namespace Lodra
