/*
 * Merges the devices into single answers by asking them in turn and stopping at the first that is
 * not zero or false. Asking can also switch the device in use, because the readers behind these
 * functions call ActiveHandler, so the order of the operands matters. OnUpdate notes when the
 * player last lacked control, and CanUseThings measures its delay from that time. The flags and
 * that time are static, so all callers share them.
 */
#include "app/input/input_service.h"

#include "app/host/game.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "data/text/localization_service.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/platform/application.h"
#include "framework/event_types.h"
#include "framework/helper/text.h"
#include "framework/timer_service.h"
#include "fx/flip_service.h"
#include "player/player_service.h"
#include "ui/screen/ui_service.h"
#include "ui/tips/tip_records.h"
#include "world/map_mgr.h"

namespace QV {

const PerRun InputService::perRun_(isRTOn, disablePlayerInput, lastDisabled);

namespace {

using Keys = KBMouseInput;
using Pad = HandleInput;
using Touch = TouchInput;

bool IsTouchMode() { return QVConfig::IsTouchMode(); }
bool IsUIFree() { return !UIService::IsGlobalOpened() && !FlipService::IsCovered(); }
bool IsOverWorld() { return !UIService::CheckUIOver(input::MousePosition()); }

// The plus key wins when both are held: KeyAxis("Z", "C") gives 1 for C, with or without Z, and -1
// for Z alone.
float KeyAxis(const char* minus, const char* plus) {
  return input::Held(plus) ? 1 : input::Held(minus) ? -1 : 0;
}
float WheelAxis() { return 2 * input::Axis("Mouse ScrollWheel"); }

// The || of axes: returns the first value that is not 0.
float Or(float value, float (*other)()) { return value != 0 ? value : other(); }

}  // namespace

// --- In the game

float InputService::GetMoveH() {
  // The pad is passed as a function, so it is read only when the keyboard gives 0. While a
  // direction key is held, a tilted stick therefore cannot make the pad the device in use.
  return IsTouchMode() ? Touch::GetJoystickH() : Or(Keys::GetDirectionH(), Pad::GetLeftStickH);
}
float InputService::GetMoveV() {
  return IsTouchMode() ? Touch::GetJoystickV() : Or(Keys::GetDirectionV(), Pad::GetLeftStickV);
}

bool InputService::CheckXDown() {
  // The click is read before its position is checked, so a click on the user interface returns
  // false here but still makes the mouse the device in use.
  return IsTouchMode() ? Touch::GetTouchXDown()
                       : Pad::GetXDown() || (Keys::GetMouseLeftDown() && IsOverWorld());
}
bool InputService::CheckX() {
  return IsTouchMode() ? Touch::GetTouchX() : Pad::GetX() || (Keys::GetMouseLeft() && IsOverWorld());
}
bool InputService::CheckYDown() {
  return IsTouchMode() ? Touch::GetTouchYDown() : Pad::GetYDown() || Keys::GetMouseRightDown();
}
bool InputService::CheckY() {
  return IsTouchMode() ? Touch::GetTouchY() : Pad::GetY() || Keys::GetMouseRight();
}
bool InputService::CheckYUp() {
  return IsTouchMode() ? Touch::GetTouchYUp() : Pad::GetYUp() || Keys::GetMouseRightUp();
}

bool InputService::CheckOptionDown() {
  return Keys::GetEscDown() || input::Pressed("I") || Pad::GetStartDown();
}

float InputService::GetCrossX() { return Or(Or(KeyAxis("Z", "C"), WheelAxis), Pad::GetCrossX); }
float InputService::GetCrossY() {
  // The touch button gives 1 or 0, so in touch mode the result is never negative. On the keyboard
  // Q gives 1 and E gives -1.
  return IsTouchMode() ? input::ButtonHeld("Q") : Or(KeyAxis("E", "Q"), Pad::GetCrossY);
}
bool InputService::CheckCrossYTop() { return GetCrossY() > QVConfig::CrossThreashold; }
bool InputService::CheckCrossYBottom() { return GetCrossY() < -QVConfig::CrossThreashold; }

bool InputService::CheckLBShiftDown() { return input::Pressed("LeftShift") || Pad::GetLBDown(); }
bool InputService::CheckLBShift() { return input::Held("LeftShift") || Pad::GetLB(); }
bool InputService::CheckLBShiftUp() { return input::Released("LeftShift") || Pad::GetLBUp(); }
bool InputService::CheckRBAltDown() { return input::Pressed("LeftAlt") || Pad::GetRBDown(); }
bool InputService::CheckRBAlt() { return input::Held("LeftAlt") || Pad::GetRB(); }
bool InputService::CheckRBAltUp() { return input::Released("LeftAlt") || Pad::GetRBUp(); }
// A held key counts as 1, a fully pulled trigger, and hides the real trigger's value.
float InputService::CheckLTCtrl() { return Or(input::Held("LeftCtrl"), Pad::GetTriggerLeft); }
float InputService::CheckRTTab() { return Or(input::Held("Tab"), Pad::GetTriggerRight); }

// Turns the trigger's position into a press by comparing it with the position at the previous
// check. The first call that finds it above the threshold returns true, and later ones return
// false until a call has found it released. G returns before the trigger is read, so isRTOn then
// keeps its old value.
bool InputService::CheckRtGDown() {
  if (Keys::GetGDown()) return true;
  const bool wasOn = std::exchange(isRTOn, Pad::GetTriggerRight() > QVConfig::TriggerThreashold);
  return isRTOn && !wasOn;
}

Vec2 InputService::GetScreenClickPosition() {
  if (!IsTouchMode()) return input::MousePosition();
  const auto touches = input::Touches();
  return touches.empty() ? Vec2() : touches[0].position;
}

// --- On screens

bool InputService::CheckHandleKBOK() { return ByKeyboard(input::Pressed("F")) || Pad::GetOkDown(); }
bool InputService::CheckHandleKBCancel() { return Keys::GetEscDown() || Pad::GetCancelDown(); }
bool InputService::CheckHandleKBMouseCancel() { return CheckHandleKBCancel() || Keys::GetMouseRightDown(); }
bool InputService::CheckHandleKeyDown() { return ByPad(input::AnyPadButtonHeld()); }

// IsUIFree comes first: while it is false, no device is read and the device in use cannot change.
bool InputService::CheckUIOK() { return IsUIFree() && CheckHandleKBOK(); }
bool InputService::CheckUICancel() { return IsUIFree() && CheckHandleKBMouseCancel(); }
bool InputService::CheckUIHandleYKeybordRDown() {
  return IsUIFree() && (Pad::GetYDown() || Keys::GetRDown());
}
bool InputService::CheckUIHandleYKeybordR() { return IsUIFree() && (Pad::GetY() || Keys::GetR()); }
bool InputService::CheckUIHandleYKeybordRUp() { return IsUIFree() && (Pad::GetYUp() || Keys::GetRUp()); }
bool InputService::CheckUIHandleXMouseDown() {
  return IsUIFree() && (Pad::GetXDown() || Keys::GetMouseRightDown());
}
bool InputService::CheckUIHandleXDown() { return IsUIFree() && Pad::GetXDown(); }
bool InputService::CheckUIRightStickDown() { return IsUIFree() && Pad::GetRightStickDown(); }

// --- Devices

void InputService::ActiveHandler(bool flag) {
  // Must run before handlerActive changes, because ViberateEnd does nothing once the pad is no
  // longer in use.
  if (QVConfig::handlerActive && !flag) Pad::Viberate(0, 0);  // nothing would stop it later
  QVConfig::handlerActive = flag;
  if (application::CursorVisible() == flag) application::SetCursorVisible(!flag);
}

bool InputService::DisablePlayerInput() {
  return disablePlayerInput || !MapMgr::MapIsValid || TimerService::IsPause || FlipService::IsCovered() ||
         !PlayerService::Instance()->CheckControllable();
}

// Relies on OnUpdate to renew lastDisabled in each frame without control. If that last happened at
// 10.0 and readingSeconds were 0.5, presses would count from 10.5 on.
bool InputService::CanUseThings() {
  return !DisablePlayerInput() && World::Get().RealTime() - lastDisabled >= ScreenConfig::readingSeconds;
}

void InputService::SetDisablePlayerInput(bool disable) {
  disablePlayerInput = disable;
  // The event carries the opposite of the argument: true means that the touch controls are
  // enabled.
  if (IsTouchMode()) Notify(QVEventType::CV_TOUCH_ENABLE, !disable);
}

void InputService::Viberate() {
  if (QVConfig::handlerActive) Run(IEJoystickVibrate());
}

Routine InputService::IEJoystickVibrate() {
  Pad::Viberate(0.5f, 0.5f);
  co_await Seconds{0.15f, Clock::Real};  // real time: a pause must not prolong it
  Pad::Viberate(0, 0);
}

// Has no time limit: the motors run until ViberateEnd, a switch to keyboard and mouse, or another
// call that sets them.
void InputService::ViberateStart() {
  if (QVConfig::handlerActive) Pad::Viberate(0.5f, 0.5f);
}

void InputService::ViberateEnd() {
  if (QVConfig::handlerActive) Pad::Viberate(0, 0);
}

void InputService::OnUpdate() {
  if (DisablePlayerInput()) lastDisabled = World::Get().RealTime();
  // Without a setupConfig, the debug switches stay off.
  const bool allowDebug = QVConfig::setupConfig && QVConfig::setupConfig->allowDebug;
  if (IsTouchMode()) {
    const int touches = static_cast<int>(input::Touches().size());
    // Needs a step from 0 to 3 touches between two updates; 0, 2, 3 does not count. The exchange
    // stands before the && so that the count is stored in every frame.
    const bool threeAtOnce = std::exchange(lastTouchCount, touches) == 0 && touches == 3;
    if (allowDebug && threeAtOnce) QVConfig::showDebug = !QVConfig::showDebug;
    return;
  }
  // Called for its side effect: a click makes the mouse the device in use even if no other code
  // asks for it in this frame.
  Keys::CheckMouse();
  if (input::Pressed("0")) {
    // Asks for the kind that is not set now. isPS4 is not assigned here but by the listener in
    // input_sources.cpp, and the message below reads it afterwards.
    input::SetPadKind(Pad::isPS4 ? "Xbox" : "PS4");
    constexpr std::uint32_t kPadText = 95;
    const std::string text = LocalizationService::Instance()->GetUIText(kPadText);
    UIService::Instance()->ShowFloatText(FormatText(text, {Pad::isPS4 ? "PS4" : "Xbox"}), kTipColor);
  }
  if (allowDebug && input::Pressed("RightShift")) QVConfig::showDebug = !QVConfig::showDebug;
}

}  // namespace QV
