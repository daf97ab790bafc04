// Tells whether a pointer is over a screen or over the world, and greys out buttons.
#pragma once

#include "engine/core/object.h"
#include "engine/input/input.h"
#include "framework/names.h"

namespace QV {

class UIHMUtils {
 public:
  static bool isMouseOverUI();
  static bool isOverUI(Vec2 position);  // pixels
  // The first finger that is on no control, and has come from none. Null when there is none.
  static const engine::input::Pointer* FreeFinger();

  static inline float greyRedColor = 0;  // red part of a disabled button's colour
  static void setButtonEnable(Object* btn, bool enable);
};

}  // namespace QV
