#include "player/hero/gun_target.h"

#include "engine/animation/animator.h"
#include "framework/geometry/map_plane.h"
#include "framework/helper/qv_helper.h"
#include "fx/sorting.h"

namespace QV {

REGISTER(GunTarget)

namespace {
constexpr float kPictureSize = 0.465f;  // for a range of 1
constexpr int kOrder = -49;
}  // namespace

void GunTarget::SetOvalRange(float attackRange) {
  PATCHABLE(GunTarget::SetOvalRange, attackRange);
  if (Object* picture = QVHelper::FindChildNode(&object(), "sprite"))
    picture->SetLocalScale(Vec3{1, 1 / MapPlane::ovalLWTextureRatio, 1} * (kPictureSize * attackRange));
  SetOrder(object(), MapPlane::Order(kOrder));
}

void GunTarget::ActiveHit() {
  PATCHABLE(GunTarget::ActiveHit);
  hitRange = true;
}

void GunTarget::UnActiveHit() {
  PATCHABLE(GunTarget::UnActiveHit);
  hitRange = false;
}

void GunTarget::ActiveFull() {
  PATCHABLE(GunTarget::ActiveFull);
  fullFlag = true;
}

void GunTarget::Disable() {
  PATCHABLE(GunTarget::Disable);
  if (auto* clip = object().Get<Animator>()) clip->SetInt("state", Disabled);
}

}  // namespace QV
