// Time that stands still, for everybody but the partner. Whoever moves, thinks or counts asks here whether it does; a
// role is asked itself:
//
//   if (StoppedTime::IsOn()) return;
//   if (roleCharacter->StandsStill()) return;
//
// It costs one Ke every so many seconds and ends when that is used up, unless a story stopped the time. PlayerService
// says whether it may begin. Screens show it, and may come and go meanwhile.
#pragma once

#include "engine/core/routine.h"
#include "framework/names.h"

namespace QV {

class StoppedTime {
 public:
  enum class Phase {
    Runs,
    ChangingPlaces,  // the partner steps forward, or back again
    Stands,          // and the player drives her
    Forced           // by a story, which ends it too; it costs nothing
  };
  static void Enter(Phase next);

  static bool IsOn();              // time does not run
  static bool IsForced();          // and a story holds it
  static bool IsChangingPlaces();  // nobody is driven, and the camera waits
  static bool SparesCooldowns();   // she strikes as often as she likes
  static bool HidesHer();          // she vanishes meanwhile; only scripts ask for that

  float secondsLeft = 0;  // when the present Ke began; 0 while none is used
  bool ends = false;      // the two change back

  void Begin();
  void End();   // a moment later everything moves again
  void Stop();  // nothing more happens by itself

 private:
  Routine Pass();
  Routine Return();
  RoutineSlot course_;
};

}  // namespace QV
