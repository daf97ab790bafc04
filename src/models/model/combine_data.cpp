/*
 * Appends the pieces, materials and bones of several skins to one set, and puts such a set on a
 * renderer.
 */
#include "models/model/combine_data.h"

#include "engine/core/patch.h"
#include "engine/graphics/material.h"

namespace Lodra {

bool LDModelCombineData::IsValid() const { return !CombineInstances.empty(); }

void LDModelCombineData::Clear() {
  CombineInstances.clear();
  Materials.clear();
  Bones.clear();
  SharedMesh = nullptr;
  SkinRender = nullptr;
}

// SharedMesh and SkinRender are not taken over, so skins merged into an empty set get a mesh built
// from the pieces.
void LDModelCombineData::CombineData(const LDModelCombineData& data) {
  const auto add = [](auto& to, const auto& from) { to.insert(to.end(), from.begin(), from.end()); };
  add(CombineInstances, data.CombineInstances);
  add(Materials, data.Materials);
  add(Bones, data.Bones);
}

void LDModelCombineData::SetSkinRender(SkinnedMeshRenderer& target) const {
  target.mesh = SkinRender ? SkinRender->mesh : Mesh::Combine("SharedMesh", CombineInstances);
  target.bones = Bones;
  target.materials = Materials;
  // A null entry stays null, which keeps the list as long as Materials.
  for (auto& material : target.materials)
    if (material) material = std::make_shared<Material>(*material);
}

}  // namespace Lodra
