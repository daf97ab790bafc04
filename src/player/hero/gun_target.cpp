#include "player/hero/gun_target.h"

#include "engine/animation/animator.h"
#include "framework/geometry/map_plane.h"
#include "fx/sorting.h"

namespace QV {

namespace {
constexpr float kPictureSize = 0.465f;  // for a range of 1
constexpr int kOrder = -49;
}  // namespace

void GunTarget::SetOvalRange(float attackRange) {
  if (Object* picture = object().Find("sprite"))
    picture->SetLocalScale(Vec3{1, 1 / MapPlane::ovalLWTextureRatio, 1} * (kPictureSize * attackRange));
  SetOrder(object(), MapPlane::Order(kOrder));
}

void GunTarget::ActiveHit() { hitRange = true; }

void GunTarget::UnActiveHit() { hitRange = false; }

void GunTarget::ActiveFull() { fullFlag = true; }

void GunTarget::Disable() {
  if (auto* clip = object().Get<Animator>()) clip->SetInt("state", Disabled);
}

}  // namespace QV
