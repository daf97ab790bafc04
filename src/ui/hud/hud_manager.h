// Texts that follow characters on the screen, drift and fade. Stands on the scene object "Canvas/Hud".
#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/patch.h"
#include "engine/math/vector.h"
#include "framework/names.h"

namespace QV {

// Where a text drifts to.
NAMED_ENUM(HudGuidance, Up = 0, Down, Left, Right, LeftUp, RightUp, LeftDown, RightDown)

class HudManager : public Component {
 public:
  RECORD(HudManager)
  // The acceleration is what it starts with; it grows by the factor each second.
  void NewText(const std::string& text, Object* trans, const Color& color, int size, float speed,
               float yAcceleration, float yAccelerationScaleFactor, HudGuidance movement);
};

}  // namespace QV
