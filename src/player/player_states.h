// How the player's characters stand and move. An open wound hurts who runs.
#pragma once

#include "actors/states/moving_states.h"
#include "actors/states/shared_states.h"

namespace QV {

class PlayerStateIdle : public StateIdle {
 public:
  void OnStart() override;
  void OnStop() override;
};

class PlayerStateRunning : public StateRunning {
 public:
  void OnStart() override;
  void MyUpdate() override;
  Routine HandleInputEvent() override;  // whether the two are near enough for what binds them
  bool PathDetour(Vec3 currentPos, Vec3 nextPos) override;  // never
  void GenerateDust();

  int dustWordCount = 0;    // words shown in this run
  float buffTimeCount = 0;  // seconds run with an open wound since it last hurt
};

// Started with the seconds it lasts, 1.5 without.
class PlayerStateBound : public StateSequent {
 public:
  float boundTime = 0;
  void OnStart() override;
  void OnParam(const StartData& data) override;
  void MyUpdate() override;
  void ExtendState();  // from now on again
};

// Turns on the spot as long as the stick is held, and the partner turns with the hero. Who does so for long gets dizzy.
// Started with whether it goes clockwise.
class StateRotation : public StateSequent {
 public:
  bool clockwise = false;
  bool diruRotate = false;  // the partner turns too
  void OnStart() override;
  void OnParam(const StartData& data) override;
  void MyUpdate() override;
};

}  // namespace QV
