/*
 * Turns the engine's named keys, buttons and axes into answers for each device. Reads wrapped in
 * ByKeyboard or ByPad also switch the device in use when their answer is not zero, while held and
 * released reads leave it alone. For the pad, isPS4 selects the button numbers and axis names at
 * each read, so a change of kind takes effect with the next question. Touch reads pass the
 * engine's answer on unchanged.
 */
#include "app/input/input_sources.h"

#include <algorithm>

#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/save/save_service.h"
#include "engine/input/input.h"
#include "engine/platform/application.h"
#include "story/host/game_facade.h"

namespace QV {

// --- Keyboard and mouse

const PerRun KBMouseInput::perRun_(mouseState);

// A direction of -1 is not zero either, so both directions make the keyboard the device in use.
float KBMouseInput::GetDirectionH() { return ByKeyboard(input::Axis("KeybordLeft_H")); }
float KBMouseInput::GetDirectionV() { return ByKeyboard(input::Axis("KeybordLeft_V")); }
bool KBMouseInput::GetSpaceDown() { return ByKeyboard(input::Pressed("Space")); }
bool KBMouseInput::GetEscDown() { return ByKeyboard(input::Pressed("Escape")); }
bool KBMouseInput::GetRDown() { return ByKeyboard(input::Pressed("R")); }
bool KBMouseInput::GetR() { return input::Held("R"); }
bool KBMouseInput::GetRUp() { return input::Released("R"); }
bool KBMouseInput::GetGDown() { return ByKeyboard(input::Pressed("G")); }
bool KBMouseInput::GetG() { return input::Held("G"); }
bool KBMouseInput::GetGUp() { return input::Released("G"); }
bool KBMouseInput::GetMouseLeftDown() { return ByKeyboard(input::Pressed("MouseLeft")); }
bool KBMouseInput::GetMouseLeft() { return input::Held("MouseLeft"); }
bool KBMouseInput::GetMouseLeftUp() { return input::Released("MouseLeft"); }
bool KBMouseInput::GetMouseRightDown() { return ByKeyboard(input::Pressed("MouseRight")); }
bool KBMouseInput::GetMouseRight() { return input::Held("MouseRight"); }
bool KBMouseInput::GetMouseRightUp() { return input::Released("MouseRight"); }
float KBMouseInput::GetMouseScroll() { return input::Axis("Mouse ScrollWheel") * 1.2f; }

// Drops both answers, because only the switch inside ByKeyboard is wanted. Both buttons are read
// in separate statements, so neither depends on the other.
void KBMouseInput::CheckMouse() {
  if (QVConfig::IsTouchMode()) return;
  GetMouseLeftDown();
  GetMouseRightDown();
}

void KBMouseInput::SetMouse(EMouseState newMouseState) {
  // Stores the new state and compares it with the old one in one step, so that repeated calls do
  // not set the same cursor again.
  if (std::exchange(mouseState, newMouseState) == newMouseState) return;
  const GameFacade* game = GameFacade::Get();
  const auto state = static_cast<std::size_t>(newMouseState);
  // The index is checked first, so a missing game or a list that is too short gives null instead
  // of a read past the end.
  application::SetCursor(game && state < game->cursors.size() ? game->cursors[state].get() : nullptr);
}

// --- Pad

namespace {

// For the arguments 2 and 0, the name is "JoystickButton2" on an Xbox pad and "JoystickButton0" on
// a PS4 pad.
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
  // Maps -1..1 to 0..1: -1 becomes 0, 0 becomes 0.5 and 1 stays 1. Without this, a trigger at rest
  // would not be zero, and ByPad would take the pad for the device in use at each read.
  return HandleInput::isPS4 ? (value + 1) / 2 : value;
}

// Takes functions rather than answers, so only the button of the chosen style is read and can
// switch the device. If the style is neither of the two, the result is false.
bool InChosenStyle(bool (*inStyleA)(), bool (*inStyleB)()) {
  const EConfirmStyle style = SaveService::Instance()->GetConfirmStyle();
  return (style == EConfirmStyle::A确认B取消 && inStyleA()) ||
         (style == EConfirmStyle::B确认A取消 && inStyleB());
}

}  // namespace

const PerRun HandleInput::perRun_(isPS4);
static const Token padKind = input::PadKindSet().Add([](const std::string& kind) {
  // Any other kind, the empty one included, selects the Xbox numbering.
  HandleInput::isPS4 = kind == "PS4";
  if (kind.empty()) InputService::ActiveHandler(false);  // nothing else would show the cursor before a click
});

// The arguments are the button's numbers on an Xbox and on a PS4 pad.
bool HandleInput::GetStartDown() { return ByPad(Pressed(7, 9)); }
bool HandleInput::GetADown() { return ByPad(Pressed(0, 1)); }
bool HandleInput::GetBDown() { return ByPad(Pressed(1, 2)); }
bool HandleInput::GetB() { return Held(1, 2); }
bool HandleInput::GetXDown() { return ByPad(Pressed(2, 0)); }
bool HandleInput::GetX() { return Held(2, 0); }
bool HandleInput::GetXUp() { return Released(2, 0); }
// Y, LB and RB have the same number on both pads; A, B, X and Start do not.
bool HandleInput::GetYDown() { return ByPad(Pressed(3, 3)); }
bool HandleInput::GetY() { return Held(3, 3); }
bool HandleInput::GetYUp() { return Released(3, 3); }
bool HandleInput::GetLBDown() { return ByPad(Pressed(4, 4)); }
bool HandleInput::GetLB() { return Held(4, 4); }
bool HandleInput::GetLBUp() { return Released(4, 4); }
bool HandleInput::GetRBDown() { return ByPad(Pressed(5, 5)); }
bool HandleInput::GetRB() { return Held(5, 5); }
bool HandleInput::GetRBUp() { return Released(5, 5); }
bool HandleInput::GetRightStickDown() { return Pressed(9, 11); }
bool HandleInput::GetOkDown() { return InChosenStyle(GetADown, GetBDown); }
// Passes the same two buttons as GetOkDown in reverse order, so one press cannot both confirm and
// cancel.
bool HandleInput::GetCancelDown() { return InChosenStyle(GetBDown, GetADown); }

float HandleInput::GetCrossX() { return ByPad(Axis("Xbox +X", "PS4 +X")); }
float HandleInput::GetCrossY() { return ByPad(Axis("Xbox +Y", "PS4 +Y")); }
float HandleInput::GetLeftStickH() { return ByPad(input::Axis("JoystickLeft_H")); }
float HandleInput::GetLeftStickV() { return ByPad(input::Axis("JoystickLeft_V")); }
float HandleInput::GetRightStickH() { return ByPad(Axis("XboxRight_H", "PS4Right_H")); }
float HandleInput::GetRightStickV() { return ByPad(Axis("XboxRight_V", "PS4Right_V")); }
float HandleInput::GetTriggerLeft() { return ByPad(Trigger("Xbox_LT", "PS4_LT")); }
float HandleInput::GetTriggerRight() { return ByPad(Trigger("Xbox_RT", "PS4_RT")); }

std::string HandleInput::NameButtons(const std::string& text) { return isPS4 ? NameButtonsOfPS4(text) : text; }

// Replaces whole words only: "LB + X" becomes "L1 + □", while "XP" stays as it is. Each round of
// the loop copies one word, which may be empty, and then the character after it.
std::string HandleInput::NameButtonsOfPS4(const std::string& text) {
  constexpr std::pair<std::string_view, std::string_view> kPS4Names[] = {
      {"A", "×"},   {"B", "○"},   {"X", "□"},   {"Y", "△"},          {"LB", "L1"},
      {"RB", "R1"}, {"LT", "L2"}, {"RT", "R2"}, {"Start", "OPTIONS"}};
  // Compares plain ranges, so the bytes of other scripts in UTF-8 end a word. A button's name is
  // therefore also found directly between Chinese characters.
  const auto isSmall = [](char c) { return c >= 'a' && c <= 'z'; };
  const auto isOfWord = [&](char c) {
    return isSmall(c) || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
  };
  std::string named;
  for (auto at = text.begin(); at != text.end();) {
    // At a space or sign the word is empty: it matches no name, adds nothing, and the character is
    // copied below, so the loop still moves on.
    const auto end = std::find_if_not(at, text.end(), isOfWord);
    const std::string_view word(at, end);
    const auto button = std::ranges::find(kPS4Names, word, [](const auto& one) { return one.first; });
    // "A door" keeps its A, because a space and a small letter follow; "A: open" becomes "×:
    // open". The length is checked first so that end[1] is not read beyond the text.
    const bool isArticle = word == "A" && text.end() - end > 1 && *end == ' ' && isSmall(end[1]);
    named += button == std::end(kPS4Names) || isArticle ? word : button->second;
    at = end;
    if (at != text.end()) named += *at++;
  }
  return named;
}

void HandleInput::Viberate(float left, float right) { input::Vibrate(left, right); }

// --- Touch controls

float TouchInput::GetJoystickH() { return input::Axis("Horizontal"); }
float TouchInput::GetJoystickV() { return input::Axis("Vertical"); }
// Like the other touch reads, this calls neither ByPad nor ByKeyboard and so leaves the device in
// use as it was.
bool TouchInput::GetDodgeDown() { return input::ButtonPressed("Dodge"); }
bool TouchInput::GetLBDown() { return input::ButtonPressed("LB"); }
bool TouchInput::GetTouchXDown() { return input::ButtonPressed("X"); }
bool TouchInput::GetTouchX() { return input::ButtonHeld("X"); }
bool TouchInput::GetTouchYDown() { return input::ButtonPressed("Y"); }
bool TouchInput::GetTouchY() { return input::ButtonHeld("Y"); }
bool TouchInput::GetTouchYUp() { return input::ButtonReleased("Y"); }

}  // namespace QV
