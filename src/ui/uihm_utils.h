// Tells whether a pointer is over a screen or over the world, and greys out buttons.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class UIHMUtils {
 public:
  static bool isMouseOverUI();
  static bool isOverUI(Vec2 position);  // pixels

  static inline float greyRedColor = 0;  // red part of a disabled button's colour
  static void setButtonEnable(Object* btn, bool enable);
};

}  // namespace QV
