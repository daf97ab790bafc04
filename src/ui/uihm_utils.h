// Whether a pointer means a screen, or the world behind it; and buttons that are grey.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class UIHMUtils {
 public:
  static bool isMouseOverUI();
  static bool isOverUI(Vec2 position);  // pixels

  static inline float greyRedColor = 0;  // how red a button is that is off
  static void setButtonEnable(Object* btn, bool enable);
};

}  // namespace QV
