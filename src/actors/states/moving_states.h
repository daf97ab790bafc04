// Walking, running, backing away: along a path and round others who stand in it, or by the player's stick.
#pragma once

#include "actors/states/state.h"

namespace QV {

class StateMoving : public StateSequent {
 public:
  float moveSpeed = 0;  // units a second, from the role's speed in Init

  void Init(RoleCharacter& character, ERoleState roleState) override;
  void MyUpdate() override;
  void OnStop() override;  // clears the path

  virtual Routine HandlePathEvent();   // every fifth step along a path
  virtual Routine HandleInputEvent();  // every fifth step by the stick
  virtual void PathMove(Vec3 currentPos, Vec3 nextPos);
  // True when the path now leads round somebody.
  virtual bool PathDetour(Vec3 currentPos, Vec3 nextPos);
  bool HandlePathMove();  // false when there is no path left
  void HandleInputMove(float speed);
  // Rounds the stick's angle to one of eight directions. Diagonals are 30° flat, to match the view of the ground.
  static float MoveAngle(float stick);
  // The direction in which the player steers, in degrees; nothing while the stick rests.
  static std::optional<float> SteeredAngle();

 private:
  void UpdateDirection(Vec3 targetPos);
  bool CountStep();  // true: an event is due
  int calculateCount = 0;
};

class StateWalking : public StateMoving {};

class StateBacking : public StateMoving {};

// Its footsteps are heard, and fade with the distance from the player's character.
class StateRunning : public StateMoving {
 public:
  void InitEffectSound() override;
  Routine HandlePathEvent() override;
};

}  // namespace QV
