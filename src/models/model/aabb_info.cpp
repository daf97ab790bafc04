#include "models/model/aabb_info.h"

#include "models/model/ld_model.h"

namespace Lodra {

UEModelAABBInfo::UEModelAABBInfo(LDModel* model) : Parent(model) {
  PATCHABLE_NEW(UEModelAABBInfo, maybe(model));
}

float UEModelAABBInfo::Radio() const {
  PATCHABLE(UEModelAABBInfo::Radio);
  return mCurRadio;
}
float UEModelAABBInfo::Height() const {
  PATCHABLE(UEModelAABBInfo::Height);
  return mCurHeight;
}
void UEModelAABBInfo::UpdateRadio(float radio) {
  PATCHABLE(UEModelAABBInfo::UpdateRadio, radio);
  mCurRadio = radio;
}
void UEModelAABBInfo::UpdateHeight(float height) {
  PATCHABLE(UEModelAABBInfo::UpdateHeight, height);
  mCurHeight = height;
}

bool UEModelAABBInfo::GetAABB(AABB& aabb) const {
  PATCHABLE(UEModelAABBInfo::GetAABB, &aabb);
  if (!(mCurRadio > 0 && mCurHeight > 0)) return false;
  aabb.Extents = {mCurRadio, mCurHeight, mCurRadio};
  aabb.CompleteMinsMaxs();
  return true;
}

bool UEModelAABBInfo::Load(UEBinaryFile* fs) {
  PATCHABLE(UEModelAABBInfo::Load, maybe(fs));
  if (!fs || !fs->Reader) return false;
  mCurRadio = fs->Reader->Read<float>();
  mCurHeight = fs->Reader->Read<float>();
  return true;
}
bool UEModelAABBInfo::Save(UEBinaryFile* fs) const {
  PATCHABLE(UEModelAABBInfo::Save, maybe(fs));
  if (!fs || !fs->Writer) return false;
  fs->Writer->Write(mCurRadio);
  fs->Writer->Write(mCurHeight);
  return true;
}

bool UEModelAABBInfo::CloneData(const UEModelAABBInfo& info) {
  PATCHABLE(UEModelAABBInfo::CloneData, info);
  mCurRadio = info.mCurRadio;
  mCurHeight = info.mCurHeight;
  return true;
}
void UEModelAABBInfo::Destroy() {
  PATCHABLE(UEModelAABBInfo::Destroy);
  mCurRadio = mCurHeight = 0;
}

}  // namespace Lodra
