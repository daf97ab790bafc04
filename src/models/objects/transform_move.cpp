/*
 * Pulls one bone towards a point straight above another, a little in each tick. Begin looks up
 * both bones and sets InUse, which TickMove needs and Reset clears.
 */
#include "models/objects/transform_move.h"

namespace Lodra {

LDTransformMove::LDTransformMove(LDSkeletonOwner* parent) : Parent(parent) {}

bool LDTransformMove::Begin() {
  mMoveTrans = Parent ? Parent->GetSkeletonTransform("NAME") : nullptr;
  mSpinTrans = Parent ? Parent->GetSkeletonTransform("SpineRoot") : nullptr;
  if (!mMoveTrans || !mSpinTrans) return false;
  CurPos = mMoveTrans->position();
  // Zero means not measured yet. Later calls keep the first heights, so a spine that is bent by
  // then does not change them.
  if (mMinHeight == 0) {
    const Entity* entity = Parent->GetEntity();
    mMinHeight = CurPos.y - (entity ? entity->GetPos().y : 0);
    mNameHeight = Distance(CurPos, mSpinTrans->position());
  }
  return InUse = true;
}

float LDTransformMove::GetNameHeight() const {
  Entity* entity = Parent ? Parent->GetEntity() : nullptr;
  return mNameHeight * (entity ? entity->GetEntityScale().y : 1);
}

void LDTransformMove::TickMove() {
  if (!InUse || !mMoveTrans || !mSpinTrans) return;
  CurPos = mMoveTrans->position();
  const Vec3 spine = mSpinTrans->position();
  const float height = GetNameHeight();
  if (std::abs(height - Distance(CurPos, spine)) < OFFSET_HEIGHT) return;
  mTargetPos = spine + kWorldUp * height;
  // The step shrinks with the distance: 0.5 away, one tick moves 0.03 and leaves 0.47.
  CurPos += (mTargetPos - CurPos) * 0.06f;
  mMoveTrans->SetPosition(CurPos);
}

void LDTransformMove::Reset() { InUse = false; }

}  // namespace Lodra
