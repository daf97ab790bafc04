// The sight of an aimed weapon. The animator's "state" selects a clip, which tells when a shot is critical and when
// the weapon is charged.
#pragma once

#include "framework/names.h"

namespace QV {

class GunTarget : public Component {
 public:
  RECORD(GunTarget)

  enum State { Throwing = 0, Empty = 1, Disabled = 2, Charging = 3 };

  bool hitRange = false;  // a shot fired now is critical
  bool fullFlag = false;  // the weapon is charged

  void SetOvalRange(float attackRange);  // fits the sight to the range of an explosion

  // --- Called by the clips
  void ActiveHit();
  void UnActiveHit();
  void ActiveFull();
  void Disable();
};

}  // namespace QV
