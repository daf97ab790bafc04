// Converts positions and copies objects for screens.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class UIHelper {
 public:
  // Converts a world position to a canvas of 1334 × 750, measured from its middle.
  static Vec3 WorldPosToUIPos(Vec3 worldPos);
  // Copies the pattern below a parent, with the place and size of the parent itself.
  static Object* CloneForUI(Object* pattern, Object* parent, bool active);
};

}  // namespace QV
