// Input data passed between the framework's modules.
#pragma once

#include <cmath>
#include <string>

#include "engine/core/patch.h"
#include "engine/math/vector.h"
#include "framework/names.h"

namespace QV {

struct JoystickParam {
  Vec2 joystickAxis;
  std::string joystickName;

  // Returns the direction as an angle, clockwise from straight up.
  float Axis2Angle(bool inDegree) {
    PATCHABLE(JoystickParam::Axis2Angle, inDegree);
    const float radians = std::atan2(joystickAxis.x, joystickAxis.y);
    return inDegree ? radians / kDegrees : radians;
  }
};

struct LDKeybordInput {
  Vec2 moveVec;

  bool CanMove() {
    PATCHABLE(LDKeybordInput::CanMove);
    return true;
  }
  void Tick(std::uint32_t deltime) { PATCHABLE(LDKeybordInput::Tick, deltime); }
};

}  // namespace QV
