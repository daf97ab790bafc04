// The time for which everything stands still, and what that costs: one Ke every so many seconds. It ends when the Ke is
// used up, unless a story stopped the time. PlayerService says whether it may begin.
//
// Screens show it, and may come and go meanwhile.
#pragma once

#include "engine/core/routine.h"
#include "framework/names.h"

namespace QV {

class StoppedTime {
 public:
  float secondsLeft = 0;  // when the present Ke began; 0 while none is used

  void Begin();  // the partner steps forward, and the player drives her
  void End();    // she steps back; then everything moves again
  void Stop();   // nothing more happens by itself

 private:
  Routine Pass();
  Routine Return();
  RoutineSlot course_;
};

}  // namespace QV
