#include "app/input/input_service.h"

#include "app/host/game.h"
#include "app/input/input_sources.h"
#include "app/input/reads.h"
#include "data/config/qv_config.h"
#include "data/text/localization_service.h"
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

const PerRun InputService::perRun_(isRTOn, disablePlayerInput);

namespace {

using Keys = KBMouseInput;
using Pad = HandleInput;
using Touch = TouchInput;

bool InTouchMode() { return QVConfig::IsTouchMode(); }
bool InFront() { return !UIService::IsGlobalOpened() && !FlipService::IsCovered(); }
bool OnWorld() { return !UIService::CheckUIOver(input::MousePosition()); }

float Between(const char* minus, const char* plus) {
  return input::Held(plus) ? 1 : input::Held(minus) ? -1 : 0;
}
float TurnedWheel() { return 2 * input::Axis("Mouse ScrollWheel"); }

// The || of axes: returns the first value that is not 0.
float Or(float value, float (*other)()) { return value != 0 ? value : other(); }

}  // namespace

// --- In the game

ANSWER(float, InputService::GetMoveH,
       InTouchMode() ? Touch::GetJoystickH() : Or(Keys::GetDirectionH(), Pad::GetLeftStickH))
ANSWER(float, InputService::GetMoveV,
       InTouchMode() ? Touch::GetJoystickV() : Or(Keys::GetDirectionV(), Pad::GetLeftStickV))

ANSWER(bool, InputService::CheckXDown,
       InTouchMode() ? Touch::GetTouchXDown() : Pad::GetXDown() || (Keys::GetMouseLeftDown() && OnWorld()))
ANSWER(bool, InputService::CheckX,
       InTouchMode() ? Touch::GetTouchX() : Pad::GetX() || (Keys::GetMouseLeft() && OnWorld()))
ANSWER(bool, InputService::CheckYDown,
       InTouchMode() ? Touch::GetTouchYDown() : Pad::GetYDown() || Keys::GetMouseRightDown())
ANSWER(bool, InputService::CheckY, InTouchMode() ? Touch::GetTouchY() : Pad::GetY() || Keys::GetMouseRight())
ANSWER(bool, InputService::CheckYUp,
       InTouchMode() ? Touch::GetTouchYUp() : Pad::GetYUp() || Keys::GetMouseRightUp())

ANSWER(bool, InputService::CheckOptionDown, Keys::GetEscDown() || input::Pressed("I") || Pad::GetStartDown())

ANSWER(float, InputService::GetCrossX, Or(Or(Between("Z", "C"), TurnedWheel), Pad::GetCrossX))
ANSWER(float, InputService::GetCrossY,
       InTouchMode() ? input::ButtonHeld("Q") : Or(Between("E", "Q"), Pad::GetCrossY))
ANSWER(bool, InputService::CheckCrossYTop, GetCrossY() > QVConfig::CrossThreashold)
ANSWER(bool, InputService::CheckCrossYBottom, GetCrossY() < -QVConfig::CrossThreashold)

ANSWER(bool, InputService::CheckLBShiftDown, input::Pressed("LeftShift") || Pad::GetLBDown())
ANSWER(bool, InputService::CheckLBShift, input::Held("LeftShift") || Pad::GetLB())
ANSWER(bool, InputService::CheckLBShiftUp, input::Released("LeftShift") || Pad::GetLBUp())
ANSWER(bool, InputService::CheckRBAltDown, input::Pressed("LeftAlt") || Pad::GetRBDown())
ANSWER(bool, InputService::CheckRBAlt, input::Held("LeftAlt") || Pad::GetRB())
ANSWER(bool, InputService::CheckRBAltUp, input::Released("LeftAlt") || Pad::GetRBUp())
ANSWER(float, InputService::CheckLTCtrl, Or(input::Held("LeftCtrl"), Pad::GetTriggerLeft))
ANSWER(float, InputService::CheckRTTab, Or(input::Held("Tab"), Pad::GetTriggerRight))

bool InputService::CheckRtGDown() {
  if (Keys::GetGDown()) return true;
  const bool wasOn = std::exchange(isRTOn, Pad::GetTriggerRight() > QVConfig::TriggerThreashold);
  return isRTOn && !wasOn;
}

Vec2 InputService::GetScreenClickPosition() {
  if (!InTouchMode()) return input::MousePosition();
  const auto touches = input::Touches();
  return touches.empty() ? Vec2() : touches[0].position;
}

// --- On screens

ANSWER(bool, InputService::CheckHandleKBOK, ByKeyboard(input::Pressed("F")) || Pad::GetOkDown())
ANSWER(bool, InputService::CheckHandleKBCancel, Keys::GetEscDown() || Pad::GetCancelDown())
ANSWER(bool, InputService::CheckHandleKBMouseCancel, CheckHandleKBCancel() || Keys::GetMouseRightDown())
ANSWER(bool, InputService::CheckHandleKeyDown, ByPad(input::AnyPadButtonHeld()))

ANSWER(bool, InputService::CheckUIOK, InFront() && CheckHandleKBOK())
ANSWER(bool, InputService::CheckUICancel, InFront() && CheckHandleKBMouseCancel())
ANSWER(bool, InputService::CheckUIHandleYKeybordRDown, InFront() && (Pad::GetYDown() || Keys::GetRDown()))
ANSWER(bool, InputService::CheckUIHandleYKeybordR, InFront() && (Pad::GetY() || Keys::GetR()))
ANSWER(bool, InputService::CheckUIHandleYKeybordRUp, InFront() && (Pad::GetYUp() || Keys::GetRUp()))
ANSWER(bool, InputService::CheckUIHandleXMouseDown,
       InFront() && (Pad::GetXDown() || Keys::GetMouseRightDown()))
ANSWER(bool, InputService::CheckUIHandleXDown, InFront() && Pad::GetXDown())
ANSWER(bool, InputService::CheckUIRightStickDown, InFront() && Pad::GetRightStickDown())

// --- Devices

void InputService::ActiveHandler(bool flag) {
  if (QVConfig::handlerActive && !flag) Pad::Viberate(0, 0);  // nothing would stop it later
  QVConfig::handlerActive = flag;
  if (application::CursorVisible() == flag) application::SetCursorVisible(!flag);
}

ANSWER(bool, InputService::DisablePlayerInput,
       disablePlayerInput || !MapMgr::MapIsValid || TimerService::IsPause ||
           !PlayerService::Instance()->CheckControllable())

void InputService::SetDisablePlayerInput(bool disable) {
  disablePlayerInput = disable;
  if (InTouchMode() && Game::Get()) Game::Get()->SendNotification(QVEventType::CV_TOUCH_ENABLE, !disable);
}

void InputService::Viberate() {
  if (QVConfig::handlerActive) Run(IEJoystickVibrate());
}

Routine InputService::IEJoystickVibrate() {
  Pad::Viberate(0.5f, 0.5f);
  co_await Seconds{0.15f, Clock::Real};  // real time: a pause must not prolong it
  Pad::Viberate(0, 0);
}

void InputService::ViberateStart() {
  if (QVConfig::handlerActive) Pad::Viberate(0.5f, 0.5f);
}

void InputService::ViberateEnd() {
  if (QVConfig::handlerActive) Pad::Viberate(0, 0);
}

void InputService::OnUpdate() {
  const bool allowDebug = QVConfig::setupConfig && QVConfig::setupConfig->allowDebug;
  if (InTouchMode()) {
    const int touches = static_cast<int>(input::Touches().size());
    const bool threeAtOnce = std::exchange(lastTouchCount, touches) == 0 && touches == 3;
    if (allowDebug && threeAtOnce) QVConfig::showDebug = !QVConfig::showDebug;
    return;
  }
  Keys::CheckMouse();
  if (input::Pressed("0")) {
    input::SetPadKind(Pad::isPS4 ? "Xbox" : "PS4");
    constexpr std::uint32_t kPadText = 95;
    const std::string text = LocalizationService::Instance()->GetUIText(kPadText);
    UIService::Instance()->ShowFloatText(FormatText(text, {Pad::isPS4 ? "PS4" : "Xbox"}), kTipColor);
  }
  if (allowDebug && input::Pressed("RightShift")) QVConfig::showDebug = !QVConfig::showDebug;
}

}  // namespace QV
