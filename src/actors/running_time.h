// Game time in a fight: it pauses during a time stop.
#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "engine/core/world.h"
#include "framework/names.h"

namespace QV {

// Waits so many seconds of this time. Calls `step` with the elapsed share: 0 at once, then in every frame, and 1 at
// the end.
Routine RunningTime(float seconds, std::function<void(float)> step = nullptr);

// The given step, or 0 during a time stop. Timers and harm or healing over time add this; code that runs once a frame
// passes FrameTime().
float RunningStep(float step = kFixedStep);

}  // namespace QV
