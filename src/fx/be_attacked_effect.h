// For things that a hit does not break: they flash red and shake.
#pragma once

#include "framework/names.h"

namespace QV {

class BeAttackedEffect : public Component {
 public:
  float shakeFrequence = 25;  // half shakes a second
  float tSpeed = 8;           // half flashes a second
  RECORD(BeAttackedEffect, shakeFrequence, tSpeed)

  void Begin();
  bool IsShaking() const;

 private:
  Routine Shake();
  Running shaking;
};

}  // namespace QV
