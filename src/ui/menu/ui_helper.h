// Places on the screens.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class UIHelper {
 public:
  // Where a point of the world is seen, from the screen's middle, on a canvas of 1334 × 750.
  static Vec3 WorldPosToUIPos(Vec3 worldPos);
  // A copy at its parent's own place and size.
  static Object* CloneForUI(Object* pattern, Object* parent, bool active);
};

}  // namespace QV
