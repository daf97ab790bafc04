// Whether a pointer means a screen, or the world behind it.
#pragma once

#include "engine/math/vector.h"
#include "framework/names.h"

namespace QV {

class UIHMUtils {
 public:
  static bool isMouseOverUI();
  static bool isOverUI(Vec2 position);  // pixels
};

}  // namespace QV
