// The nail gun: X turns the hero to the nearest enemy, or to the pointer, and hits whoever stands there. Held, it goes on.
#pragma once

#include "player/hero/shooting.h"

namespace QV {

class VadStateNailGun : public VadStateShooting {
 public:
  bool finishShooting = false;     // put away since the last shot
  bool hasMotionShooting = false;  // the first shot was fired, which its clip does

  void OnStart() override;
  void OnMotion() override;
  void MyUpdate() override;
  void AimMotion(bool motionEnd) override;
  void DirectShooting(bool motionShooting) override;

 private:
  void Fire();
  void Harm(const std::vector<Character*>& targets);
};

}  // namespace QV
