// Keeps the name above a model's head while its spine bends: slowly, so that the name does not shake.
#pragma once

#include "models/objects/entity.h"

namespace Lodra {

// A model, for code that only needs its bones.
class LDSkeletonOwner : public LDEntityComponent {
 public:
  virtual Object* GetSkeletonTransform(const std::string& name) = 0;  // null when there is none
};

class LDTransformMove {
 public:
  explicit LDTransformMove(LDSkeletonOwner* parent);

  static constexpr float OFFSET_HEIGHT = 0.02f;  // the height may be wrong by so much
  bool InUse = false;
  LDSkeletonOwner* Parent;

  bool Begin();     // false when the bones "NAME" and "SpineRoot" are not both there
  void TickMove();  // moves the name 6 % of the remaining way
  float GetNameHeight() const;
  void Reset();

 private:
  Vec3 CurDir = kWorldForward, CurPos, mTargetPos;
  float mMinHeight = 0, mNameHeight = 0;  // measured in the first Begin
  Ref<Object> mMoveTrans, mSpinTrans;
};

}  // namespace Lodra
