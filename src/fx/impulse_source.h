// Shakes the camera: on a role, for its heavy blows.
#pragma once

#include "engine/core/event.h"
#include "framework/names.h"

namespace QV {

class ImpulseSource : public Component {
 public:
  float strength = 1;
  RECORD(ImpulseSource, strength)

  void Raise(Vec3 position, Vec3 velocity);
  static Event<Vec3, Vec3>* Raised();  // the event that cameras listen to: where, and how hard
};

}  // namespace QV
