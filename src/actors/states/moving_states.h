// Walking, running, backing away: along a path, round others who stand in it, or where the player's stick points.
#pragma once

#include "actors/states/state.h"

namespace QV {

class StateMoving : public StateSequent {
 public:
  float moveSpeed = 0;  // units a second; the role's when the state is made

  void Init(RoleCharacter& character, ERoleState roleState) override;
  void MyUpdate() override;
  void OnStop() override;  // forgets the path

  virtual Routine HandlePathEvent();   // every fifth step along a path
  virtual Routine HandleInputEvent();  // and by the stick
  virtual void PathMove(Vec3 currentPos, Vec3 nextPos);
  virtual bool PathDetour(Vec3 currentPos, Vec3 nextPos);  // true: the path leads round somebody now
  bool HandlePathMove();                                   // false: there is none
  void HandleInputMove(float speed);
  // The stick has eight ways; the slanting ones are flat, as the ground is seen.
  static float MoveAngle(float stick);

 private:
  void UpdateDirection(Vec3 targetPos);
  bool CountStep();  // true: an event is due
  int calculateCount = 0;
};

class StateWalking : public StateMoving {};

class StateBacking : public StateMoving {};

// Its steps are heard, the less the farther it is from the player's character.
class StateRunning : public StateMoving {
 public:
  void InitEffectSound() override;
  Routine HandlePathEvent() override;
};

}  // namespace QV
