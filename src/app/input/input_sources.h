// Each device by itself. The game mostly asks InputService, which knows them all.
#pragma once

#include "engine/core/run.h"
#include "engine/types/enum.h"
#include "framework/names.h"

namespace QV {

// The mouse cursor: as ever, or locked on somebody. The value is its picture's place in the game's list.
NAMED_ENUM(EMouseState, Default = 0, 锁定)

class KBMouseInput {
 public:
  static float GetDirectionH(), GetDirectionV();
  static bool GetSpaceDown(), GetEscDown();
  static bool GetRDown(), GetR(), GetRUp();
  static bool GetGDown(), GetG(), GetGUp();
  static bool GetMouseLeftDown(), GetMouseLeft(), GetMouseLeftUp();
  static bool GetMouseRightDown(), GetMouseRight(), GetMouseRightUp();
  static float GetMouseScroll();

  static void CheckMouse();  // a click makes mouse and keyboard the devices in use

  static inline EMouseState mouseState = EMouseState::Default;
  static void SetMouse(EMouseState newMouseState);

 private:
  static const PerRun perRun_;
};

// A, B, X and Y stand where they do on an Xbox pad: below, right, left and above.
class HandleInput {
 public:
  // Whose numbers the buttons have: as the pad says when it is connected, and key 0 changes it.
  static inline bool isPS4 = false;

  static bool GetStartDown();
  static bool GetADown();
  static bool GetBDown(), GetB();
  static bool GetXDown(), GetX(), GetXUp();
  static bool GetYDown(), GetY(), GetYUp();
  static bool GetLBDown(), GetLB(), GetLBUp();
  static bool GetRBDown(), GetRB(), GetRBUp();
  static bool GetRightStickDown();
  static bool GetOkDown(), GetCancelDown();  // A and B, in the order that the player chose

  // A text that names buttons, with the names that the pad in use gives them.
  static std::string NameButtons(const std::string& text);

  static float GetCrossX(), GetCrossY();
  static float GetLeftStickH(), GetLeftStickV();
  static float GetRightStickH(), GetRightStickV();
  static float GetTriggerLeft(), GetTriggerRight();  // 0..1

  // Strengths of the first pad's motors, 0..1, until told otherwise.
  static void Viberate(float left, float right);

 private:
  static const PerRun perRun_;
};

// The controls on the screen.
class TouchInput {
 public:
  static float GetJoystickH(), GetJoystickV();
  static bool GetDodgeDown();
  static bool GetLBDown();
  static bool GetTouchXDown(), GetTouchX();
  static bool GetTouchYDown(), GetTouchY(), GetTouchYUp();
};

}  // namespace QV
