// Layout size and colours of all screens, and thresholds for pads.
#pragma once

#include "engine/math/vector.h"

namespace QV {

struct ScreenConfig {
  static constexpr int screenFullW = 1920, screenFullH = 1080;  // size that layouts are made for
  static constexpr float screenRatioStandard = 16 / 9.0f;

  static constexpr float uiFocusScale = 1.03f, tabFocusScale = 1.1f, uiScaleTime = 0.15f, uiFocusAlpha = 0.8f;
  static constexpr engine::Color uiNormalColor{1, 1, 1, 1}, uiPickOnColor{1, 1, 1, 1};
  static constexpr engine::Color uiFocusColor{1, 1, 1, uiFocusAlpha}, uiDiableColor{0.4f, 0.4f, 0.4f, 1};
  static constexpr engine::Color uiWindowDisableColor{246 / 255.0f, 71 / 255.0f, 86 / 255.0f, 1};
  static constexpr engine::Color uiWindowNormalColor{82 / 255.0f, 82 / 255.0f, 82 / 255.0f, 1};

  static constexpr float readingSeconds = 0.4f;  // before the player can have seen what is new on the screen

  static constexpr float JoystickThreashold = 0.3f, CrossThreashold = 0.15f, TriggerThreashold = 0.25f;
  static constexpr int JoystickCrossCount = 8;  // updates until a held stick steps again
};

}  // namespace QV
