// Keeps the name above a model's head while its spine bends: slowly, so that the name does not shake.
#pragma once

#include "models/objects/entity.h"

namespace Lodra {

// A model, for those who only need its bones.
class LDSkeletonOwner : public LDEntityComponent {
 public:
  virtual Object* GetSkeletonTransform(const std::string& name) = 0;  // null when there is none
};

class LDTransformMove {
 public:
  explicit LDTransformMove(LDSkeletonOwner* parent);

  static constexpr float OFFSET_HEIGHT = 0.02f;  // by so much the height may be wrong
  bool InUse = false;
  LDSkeletonOwner* Parent;

  bool Begin();     // false when the bones "NAME" and "SpineRoot" are not both there
  void TickMove();  // 6 % of the way that is left
  float GetNameHeight() const;
  void Reset();

 private:
  Vec3 CurDir = kWorldForward, CurPos, mTargetPos;
  float mMinHeight = 0, mNameHeight = 0;  // measured when it first began
  Ref<Object> mMoveTrans, mSpinTrans;
};

}  // namespace Lodra
