// Time as those who fight have it: it does not pass while the partner holds it.
#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "engine/core/world.h"
#include "framework/names.h"

namespace QV {

// So many seconds. The step is called with their share that has passed: 0 at once, then every frame, and 1 at the end.
Routine RunningTime(float seconds, std::function<void(float)> step = nullptr);

// What passes for them in this step; in a frame, hand it FrameTime(). Whatever runs down, hurts or heals by itself adds this.
float RunningStep(float step = kFixedStep);

}  // namespace QV
