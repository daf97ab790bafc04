// Keeps the name above a model's head while the spine bends, slowly enough that the name does not shake.
#pragma once

#include "models/objects/entity.h"

namespace Lodra {

// Gives access to the bones of a model without its whole header.
class LDSkeletonOwner : public LDEntityComponent {
 public:
  virtual Object* GetSkeletonTransform(const std::string& name) = 0;  // null when there is none
};

class LDTransformMove {
 public:
  explicit LDTransformMove(LDSkeletonOwner* parent);

  static constexpr float OFFSET_HEIGHT = 0.02f;  // allowed difference of the height
  bool InUse = false;
  LDSkeletonOwner* Parent;

  bool Begin();     // false when one of the bones "NAME" and "SpineRoot" is missing
  void TickMove();  // moves the name 6 % of the remaining way
  float GetNameHeight() const;
  void Reset();

 private:
  Vec3 CurDir = kWorldForward, CurPos, mTargetPos;
  float mMinHeight = 0, mNameHeight = 0;  // measured in the first Begin
  Ref<Object> mMoveTrans, mSpinTrans;
};

}  // namespace Lodra
