// The shield: raised while the button is held, it fires when that is let go, and is lowered again. It needs no bullets.
#pragma once

#include "player/hero/shooting.h"

namespace QV {

class VadStateShield : public VadStateAim {
 public:
  bool HandleHit() override;  // shows the shot
  void AimMotion(bool motionEnd) override;
  void DrawMotion() override;
  void AimTarget(bool active) override;
  void AimShooting() override;
  void BeAttacked() override;

 private:
  void FaceTarget();  // when it is raised, or fired before that
};

}  // namespace QV
