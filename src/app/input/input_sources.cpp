#include "app/input/input_sources.h"

#include <algorithm>
#include <limits>

#include "app/input/reads.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/save/save_service.h"
#include "engine/input/input.h"
#include "engine/platform/application.h"
#include "story/host/game_facade.h"

namespace QV {

// --- Keyboard and mouse

const PerRun KBMouseInput::perRun_(mouseState);

ANSWER(float, KBMouseInput::GetDirectionH, ByKeyboard(input::Axis("KeybordLeft_H")))
ANSWER(float, KBMouseInput::GetDirectionV, ByKeyboard(input::Axis("KeybordLeft_V")))
ANSWER(bool, KBMouseInput::GetSpaceDown, ByKeyboard(input::Pressed("Space")))
ANSWER(bool, KBMouseInput::GetEscDown, ByKeyboard(input::Pressed("Escape")))
ANSWER(bool, KBMouseInput::GetRDown, ByKeyboard(input::Pressed("R")))
ANSWER(bool, KBMouseInput::GetR, input::Held("R"))
ANSWER(bool, KBMouseInput::GetRUp, input::Released("R"))
ANSWER(bool, KBMouseInput::GetGDown, ByKeyboard(input::Pressed("G")))
ANSWER(bool, KBMouseInput::GetG, input::Held("G"))
ANSWER(bool, KBMouseInput::GetGUp, input::Released("G"))
ANSWER(bool, KBMouseInput::GetMouseLeftDown, ByKeyboard(input::Pressed("MouseLeft")))
ANSWER(bool, KBMouseInput::GetMouseLeft, input::Held("MouseLeft"))
ANSWER(bool, KBMouseInput::GetMouseLeftUp, input::Released("MouseLeft"))
ANSWER(bool, KBMouseInput::GetMouseRightDown, ByKeyboard(input::Pressed("MouseRight")))
ANSWER(bool, KBMouseInput::GetMouseRight, input::Held("MouseRight"))
ANSWER(bool, KBMouseInput::GetMouseRightUp, input::Released("MouseRight"))
ANSWER(float, KBMouseInput::GetMouseScroll, input::Axis("Mouse ScrollWheel") * 1.2f)

void KBMouseInput::CheckMouse() {
  if (QVConfig::IsTouchMode()) return;
  GetMouseLeftDown();
  GetMouseRightDown();
}

void KBMouseInput::SetMouse(EMouseState newMouseState) {
  if (std::exchange(mouseState, newMouseState) == newMouseState) return;
  const GameFacade* game = GameFacade::Get();
  const auto state = static_cast<std::size_t>(newMouseState);
  application::SetCursor(game && state < game->cursors.size() ? game->cursors[state].get() : nullptr);
}

// --- Pad

namespace {

std::string Button(int onXbox, int onPS4) {
  return "JoystickButton" + std::to_string(HandleInput::isPS4 ? onPS4 : onXbox);
}
bool Pressed(int onXbox, int onPS4) { return input::ButtonPressed(Button(onXbox, onPS4)); }
bool Held(int onXbox, int onPS4) { return input::ButtonHeld(Button(onXbox, onPS4)); }
bool Released(int onXbox, int onPS4) { return input::ButtonReleased(Button(onXbox, onPS4)); }

float Axis(const char* onXbox, const char* onPS4) { return input::Axis(HandleInput::isPS4 ? onPS4 : onXbox); }
// A PS4 pad's triggers rest at -1.
float Trigger(const char* onXbox, const char* onPS4) {
  const float value = Axis(onXbox, onPS4);
  return HandleInput::isPS4 ? (value + 1) / 2 : value;
}

bool Chosen(bool (*inStyleA)(), bool (*inStyleB)()) {
  const EConfirmStyle style = SaveService::Instance()->GetConfirmStyle();
  return (style == EConfirmStyle::A确认B取消 && inStyleA()) ||
         (style == EConfirmStyle::B确认A取消 && inStyleB());
}

}  // namespace

const PerRun HandleInput::perRun_(isPS4);
static const Token padKind =
    input::PadKindSet().Add([](const std::string& kind) { HandleInput::isPS4 = kind == "PS4"; });

// The arguments are the button's numbers on an Xbox and on a PS4 pad.
ANSWER(bool, HandleInput::GetStartDown, ByPad(Pressed(7, 9)))
ANSWER(bool, HandleInput::GetADown, ByPad(Pressed(0, 1)))
ANSWER(bool, HandleInput::GetBDown, ByPad(Pressed(1, 2)))
ANSWER(bool, HandleInput::GetB, Held(1, 2))
ANSWER(bool, HandleInput::GetXDown, ByPad(Pressed(2, 0)))
ANSWER(bool, HandleInput::GetX, Held(2, 0))
ANSWER(bool, HandleInput::GetXUp, Released(2, 0))
ANSWER(bool, HandleInput::GetYDown, ByPad(Pressed(3, 3)))
ANSWER(bool, HandleInput::GetY, Held(3, 3))
ANSWER(bool, HandleInput::GetYUp, Released(3, 3))
ANSWER(bool, HandleInput::GetLBDown, ByPad(Pressed(4, 4)))
ANSWER(bool, HandleInput::GetLB, Held(4, 4))
ANSWER(bool, HandleInput::GetLBUp, Released(4, 4))
ANSWER(bool, HandleInput::GetRBDown, ByPad(Pressed(5, 5)))
ANSWER(bool, HandleInput::GetRB, Held(5, 5))
ANSWER(bool, HandleInput::GetRBUp, Released(5, 5))
ANSWER(bool, HandleInput::GetRightStickDown, Pressed(9, 11))
ANSWER(bool, HandleInput::GetOkDown, Chosen(GetADown, GetBDown))
ANSWER(bool, HandleInput::GetCancelDown, Chosen(GetBDown, GetADown))

ANSWER(float, HandleInput::GetCrossX, ByPad(Axis("Xbox +X", "PS4 +X")))
ANSWER(float, HandleInput::GetCrossY, ByPad(Axis("Xbox +Y", "PS4 +Y")))
ANSWER(float, HandleInput::GetLeftStickH, ByPad(input::Axis("JoystickLeft_H")))
ANSWER(float, HandleInput::GetLeftStickV, ByPad(input::Axis("JoystickLeft_V")))
ANSWER(float, HandleInput::GetRightStickH, ByPad(Axis("XboxRight_H", "PS4Right_H")))
ANSWER(float, HandleInput::GetRightStickV, ByPad(Axis("XboxRight_V", "PS4Right_V")))
ANSWER(float, HandleInput::GetTriggerLeft, ByPad(Trigger("Xbox_LT", "PS4_LT")))
ANSWER(float, HandleInput::GetTriggerRight, ByPad(Trigger("Xbox_RT", "PS4_RT")))

std::string HandleInput::NameButtons(const std::string& text) {
  constexpr std::pair<std::string_view, std::string_view> kOnPS4[] = {
      {"A", "×"},   {"B", "○"},   {"X", "□"},   {"Y", "△"},          {"LB", "L1"},
      {"RB", "R1"}, {"LT", "L2"}, {"RT", "R2"}, {"Start", "OPTIONS"}};
  if (!isPS4) return text;
  const auto isSmall = [](char c) { return c >= 'a' && c <= 'z'; };
  const auto isOfWord = [&](char c) {
    return isSmall(c) || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
  };
  std::string named;
  for (auto at = text.begin(); at != text.end();) {
    const auto end = std::find_if_not(at, text.end(), isOfWord);
    const std::string_view word(at, end);
    const auto button = std::ranges::find(kOnPS4, word, [](const auto& one) { return one.first; });
    const bool isArticle = word == "A" && text.end() - end > 1 && *end == ' ' && isSmall(end[1]);
    named += button == std::end(kOnPS4) || isArticle ? word : button->second;
    at = end;
    if (at != text.end()) named += *at++;
  }
  return named;
}

void HandleInput::Viberate(float left, float right) {
  input::Vibrate(left, right, std::numeric_limits<float>::infinity());
}

// --- Touch controls

ANSWER(float, TouchInput::GetJoystickH, input::Axis("Horizontal"))
ANSWER(float, TouchInput::GetJoystickV, input::Axis("Vertical"))
ANSWER(bool, TouchInput::GetDodgeDown, input::ButtonPressed("Dodge"))
ANSWER(bool, TouchInput::GetLBDown, input::ButtonPressed("LB"))
ANSWER(bool, TouchInput::GetTouchXDown, input::ButtonPressed("X"))
ANSWER(bool, TouchInput::GetTouchX, input::ButtonHeld("X"))
ANSWER(bool, TouchInput::GetTouchYDown, input::ButtonPressed("Y"))
ANSWER(bool, TouchInput::GetTouchY, input::ButtonHeld("Y"))
ANSWER(bool, TouchInput::GetTouchYUp, input::ButtonReleased("Y"))

}  // namespace QV
