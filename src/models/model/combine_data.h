// Meshes on their way to the one renderer that shows all skins of a model.
#pragma once

#include <vector>

#include "engine/types/lent.h"
#include "engine/graphics/skinned_mesh_renderer.h"
#include "framework/names.h"

namespace Lodra {

class LDModelSkin;

class LDModelCombineData : public Lent {
 public:
  // For each part of a mesh: the part, its material and the bones that the whole mesh hangs on.
  std::vector<Mesh::Piece> CombineInstances;
  std::vector<std::shared_ptr<Material>> Materials;
  std::vector<Ref<Object>> Bones;
  std::shared_ptr<Mesh> SharedMesh;     // the last one that came in
  LDModelSkin* ModelSkin = nullptr;     // whose data this is
  Ref<SkinnedMeshRenderer> SkinRender;  // when all of it comes from this one: its mesh serves as it is

  bool IsValid() const;  // there is something to combine
  void Clear();
  void CombineData(const LDModelCombineData& data);
  // Shows it on the target, with materials of its own.
  void SetSkinRender(SkinnedMeshRenderer& target) const;
};

}  // namespace Lodra
