// The height and the radius of a model, from its file.
#pragma once

#include "framework/geometry/aabb.h"
#include "framework/helper/binary_file.h"
#include "framework/helper/object_util.h"

namespace Lodra {

class LDModel;

class UEModelAABBInfo : public Lent {
 public:
  static inline const LDDisplayNameAttribute DisplayName{"模型包围盒"};
  explicit UEModelAABBInfo(LDModel* model);
  UEModelAABBInfo(const UEModelAABBInfo&) = delete;
  UEModelAABBInfo& operator=(const UEModelAABBInfo&) = delete;

  LDModel* Parent;

  float Radio() const;
  float Height() const;
  void UpdateRadio(float radio);
  void UpdateHeight(float height);
  bool GetAABB(AABB& aabb) const;  // keeps the centre; false without a size

  bool Load(UEBinaryFile* fs);
  bool Save(UEBinaryFile* fs) const;
  bool CloneData(const UEModelAABBInfo& info);  // returns true
  void Destroy();                               // sets both to 0

 private:
  float mCurHeight = 0, mCurRadio = 0;
};

}  // namespace Lodra
