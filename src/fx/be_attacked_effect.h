// Something was struck and holds: it flashes red and shakes.
#pragma once

#include "framework/names.h"

namespace QV {

class BeAttackedEffect : public Component {
 public:
  float shakeFrequence = 25;  // half shakes a second
  float tSpeed = 8;           // half flashes a second
  RECORD(BeAttackedEffect, shakeFrequence, tSpeed)

  void Begin();
  bool Shakes() const;

 private:
  Routine Shake();
  Running shaking;
};

}  // namespace QV
