/*
 * Keeps the name and the loaded flag of a convex body; it loads no asset. LoadModelPart and Load
 * both end in LoadConvex, which sets mResOK and reports to the listeners before it returns, so the
 * part is complete as soon as it is started. DynCovTrans is only compared by name here.
 */
#include "models/model/dyn_cov.h"

#include "framework/logger.h"

namespace Lodra {

LDModelDynCov::LDModelDynCov() : LDModelComponent(LDMODEL_TYPE::DYNCOV) {}

const std::string& LDModelDynCov::Name() const { return mName; }
void LDModelDynCov::SetName(const std::string& name) { mName = name; }
Object* LDModelDynCov::GetTransformByName(const std::string& name) const {
  return DynCovTrans && DynCovTrans->name == name ? DynCovTrans.get() : nullptr;
}

// --- Loading

bool LDModelDynCov::LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) {
  // The base call gets OnLoaded first, because Load reports before it returns.
  LDModelComponent::LoadModelPart(OnLoaded, name);
  return Load();
}
bool LDModelDynCov::Load() {
  LoadConvex();
  return true;
}

bool LDModelDynCov::LoadConvex() {
  // Both are read before UnLoadConvex clears mResOK; otherwise a repeated load would go unnoticed.
  const bool named = !DynCovName.empty(), again = mResOK;
  UnLoadConvex();
  if (!named || again) QV::LDLog::LogError(named ? DynCovName + "重复加载！" : "DynCovName 为空！");
  // Set before SendLoaded, so that a listener that asks IsLoaded gets true. An empty name also
  // completes, and shows only in the log and the result.
  mResOK = true;
  SendLoaded(ModelType(), true);
  return named;
}
void LDModelDynCov::UnLoadConvex() { mResOK = false; }
bool LDModelDynCov::IsLoaded() const { return mResOK; }

// --- The model file, and destruction

bool LDModelDynCov::Load(UEBinaryFile* fs, std::uint32_t version) {
  return LDModelComponent::Load(fs, version);
}
bool LDModelDynCov::Save(UEBinaryFile* fs) const { return LDModelComponent::Save(fs); }
bool LDModelDynCov::CloneData(const LDModelComponent* comp) {
  const auto* other = dynamic_cast<const LDModelDynCov*>(comp);
  // A part of another class fails here, before DynCovName is touched.
  if (!LDModelComponent::CloneData(comp) || !other) return false;
  DynCovName = other->DynCovName;
  return true;
}
void LDModelDynCov::DestoryObject() {
  LDModelComponent::DestoryObject();
  UnLoadConvex();
}

void LDModelDynCov::OnLoadConvex(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(LDModelDynCov::OnLoadConvex, name, maybe(obj));
}
void LDModelDynCov::OnReleaseConvex(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(LDModelDynCov::OnReleaseConvex, name, maybe(obj));
}
void LDModelDynCov::SetTransform(const Mat4& mat, std::uint32_t id) {}

}  // namespace Lodra
