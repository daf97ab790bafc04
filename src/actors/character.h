// Whoever and whatever stands on a map under a number of its own: roles, people, things.
#pragma once

#include "engine/core/patch.h"
#include "engine/physics/collider.h"
#include "framework/names.h"

namespace QV {

class Character : public Component {
 public:
  RECORD(Character)

  Ref<CircleCollider> bottomCollider;  // what it stands on; none without a solid circle on its own object

  void OnCreate() override { InitCollider(); }
  void InitCollider();

  virtual int CharacterId() const;
  // Of its bottom collider, a little less with space; 0 without one.
  float GetColliderRadius(bool hasSpace) const;
};

}  // namespace QV
