/*
 * Counts frame time up to a limit; with zero seconds the loop is skipped, so nothing is divided by
 * zero.
 */
#include "actors/running_time.h"

#include "player/stopped_time.h"

namespace QV {

Routine RunningTime(float seconds, std::function<void(float)> step) {
  for (float elapsed = 0; elapsed < seconds; elapsed += RunningStep(FrameTime())) {
    if (step) step(elapsed / seconds);
    co_await NextFrame{};
  }
  if (step) step(1);
}

float RunningStep(float step) { return StoppedTime::IsOn() ? 0 : step; }

}  // namespace QV
