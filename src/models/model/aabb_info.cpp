/*
 * Keeps a model's radius and height, turns them into a box on request and moves them to and from
 * the model's file.
 */
#include "models/model/aabb_info.h"

#include "models/model/ld_model.h"

namespace Lodra {

UEModelAABBInfo::UEModelAABBInfo(LDModel* model) : Parent(model) {}

float UEModelAABBInfo::Radio() const { return mCurRadio; }
float UEModelAABBInfo::Height() const { return mCurHeight; }
void UEModelAABBInfo::UpdateRadio(float radio) { mCurRadio = radio; }
void UEModelAABBInfo::UpdateHeight(float height) { mCurHeight = height; }

bool UEModelAABBInfo::GetAABB(AABB& aabb) const {
  // Written as a negated test so that NaN, which fails both comparisons, is refused like 0.
  if (!(mCurRadio > 0 && mCurHeight > 0)) return false;
  aabb.Extents = {mCurRadio, mCurHeight, mCurRadio};
  aabb.CompleteMinsMaxs();
  return true;
}

bool UEModelAABBInfo::Load(UEBinaryFile* fs) {
  if (!fs || !fs->Reader) return false;
  // Radius first, then height, as Save writes them; the file holds nothing to tell them apart.
  mCurRadio = fs->Reader->Read<float>();
  mCurHeight = fs->Reader->Read<float>();
  return true;
}
bool UEModelAABBInfo::Save(UEBinaryFile* fs) const {
  if (!fs || !fs->Writer) return false;
  fs->Writer->Write(mCurRadio);
  fs->Writer->Write(mCurHeight);
  return true;
}

bool UEModelAABBInfo::CloneData(const UEModelAABBInfo& info) {
  mCurRadio = info.mCurRadio;
  mCurHeight = info.mCurHeight;
  return true;
}
void UEModelAABBInfo::Destroy() { mCurRadio = mCurHeight = 0; }

}  // namespace Lodra
