// The doll: an oval shows where it will land, and it is thrown there when the button is let go. The dolls themselves are
// what he runs out of.
#pragma once

#include "player/hero/shooting.h"

namespace QV {

class VadStateDoll : public VadStateAim {
 public:
  bool targetIconEnable = false;  // nothing is in the way there

  void AimMotion(bool motionEnd) override;
  bool CheckBullet(int need) const override;  // some doll can be thrown, or will be when it has exploded
  void CreateTarget() override;
  void EnableTargetIcon() override;
  void DrawMotion() override;
  void AimTarget(bool active) override;
  void AimShooting() override;
};

}  // namespace QV
