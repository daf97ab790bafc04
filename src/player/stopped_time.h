// Time stop: everybody but the partner stands still. Code that moves or counts asks here whether time is stopped; for
// a role, ask the role:
//
//   if (StoppedTime::IsOn()) return;
//   if (roleCharacter->StandsStill()) return;
//
// Every Ke lasts some seconds; time stop ends when all Ke is used, unless a story started it.
// PlayerService::StopTime() decides whether it may begin.
#pragma once

#include "engine/core/routine.h"
#include "framework/names.h"

namespace QV {

class StoppedTime {
 public:
  enum class Phase {
    Runs,
    ChangingPlaces,  // the partner steps forward, or back again
    Stands,          // time is stopped, and the player controls the partner
    Forced           // started and ended by a story; consumes no Ke
  };
  static void Enter(Phase next);

  static bool IsOn();                // true in every phase but Runs
  static bool IsForced();            // a story stopped the time
  static bool IsChangingPlaces();    // nobody is controlled, and the camera waits
  static bool IsWithoutCooldowns();  // the partner's skills need no cooldown
  static bool IsPartnerHidden();     // the partner is invisible; only scripts ask for this

  float secondsLeft = 0;  // seconds left when the current Ke began; 0 while none is used
  bool isEnding = false;  // End() was called: the characters change places again

  void Begin();
  void End();   // changes places; a moment later time runs
  void Stop();  // time runs at once

 private:
  Routine Pass();
  Routine Return();
  RoutineSlot course_;
};

}  // namespace QV
