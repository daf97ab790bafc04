// The sight of a weapon that is aimed. Its clips say when a shot hits best and when it is charged; they are chosen by
// the animator's "state".
#pragma once

#include "framework/names.h"

namespace QV {

class GunTarget : public Component {
 public:
  RECORD(GunTarget)

  enum State { Throwing = 0, Empty = 1, Disabled = 2, Charging = 3 };

  bool hitRange = false;  // a shot now is a critical one
  bool fullFlag = false;  // charged

  void SetOvalRange(float attackRange);  // as large as what explodes there

  // --- Called by its clips
  void ActiveHit();
  void UnActiveHit();
  void ActiveFull();
  void Disable();
};

}  // namespace QV
