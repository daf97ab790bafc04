// The input of each device. Game code normally asks InputService, which combines them.
#pragma once

#include "app/input/input_service.h"
#include "engine/types/enum.h"

namespace QV {

// Return the answer of a device. An answer that is not zero makes it the device in use.
template <class T>
T ByPad(T answer) {
  if (answer) InputService::ActiveHandler(true);
  return answer;
}
template <class T>
T ByKeyboard(T answer) {
  if (answer) InputService::ActiveHandler(false);
  return answer;
}

// The look of the mouse cursor: normal, or locked on a target. The value is an index into GameFacade::cursors.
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

// A, B, X and Y are named as on an Xbox pad: bottom, right, left and top.
class HandleInput {
 public:
  // The numbering of the pad's buttons: set when a pad is connected, changed by the key 0.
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

  // Returns the text with the names of buttons replaced by those of the pad in use, or of a PS4 pad.
  static std::string NameButtons(const std::string& text);
  static std::string NameButtonsOfPS4(const std::string& text);

  static float GetCrossX(), GetCrossY();
  static float GetLeftStickH(), GetLeftStickV();
  static float GetRightStickH(), GetRightStickV();
  static float GetTriggerLeft(), GetTriggerRight();  // 0..1

  // Sets the strengths of the first pad's motors, 0..1, until the next call.
  static void Viberate(float left, float right);

 private:
  static const PerRun perRun_;
};

// The touch controls on the screen.
class TouchInput {
 public:
  static float GetJoystickH(), GetJoystickV();
  static bool GetDodgeDown();
  static bool GetLBDown();
  static bool GetTouchXDown(), GetTouchX();
  static bool GetTouchYDown(), GetTouchY(), GetTouchYUp();
};

}  // namespace QV
