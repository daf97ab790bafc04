/*
 * Turns SDL events into the game's own input events and queues them with Send. Translate picks the
 * case; helpers convert names, coordinates and numbers, so that nothing of SDL's numbering but the
 * pads' ids gets through. Two things are remembered between events: which finger has which number,
 * and whether the first finger plays the mouse. KeyName serves both the events and the list in
 * KeyNames, so the two agree.
 */
#include "engine/input/devices.h"

#include <SDL.h>

#include "engine/core/run.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"

namespace engine::input {
namespace {

using Kind = InputEvent::Kind;

std::string KeyName(SDL_Scancode code) {
  if (code == SDL_SCANCODE_AC_BACK) code = SDL_SCANCODE_ESCAPE;  // a phone's own button
  std::string name = SDL_GetScancodeName(code);
  // "Left Shift" becomes "LeftShift". A code without a name gives an empty string.
  std::erase(name, ' ');
  return name;
}

// Converts window coordinates, which run downwards and can be scaled, to pixels.
Vec2 Pixel(std::uint32_t windowId, float x, float y) {
  int width = 0, height = 0;
  if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &width, &height);
  // The window may be gone by the time its event is read; this also avoids dividing by zero.
  if (width == 0 || height == 0) return {};
  const Vec2 screen = ScreenSize();
  // In a window of 800 x 600 on a screen of 1600 x 1200 pixels, (200, 150) becomes (400, 900).
  return {x / static_cast<float>(width) * screen.x, (1 - y / static_cast<float>(height)) * screen.y};
}

// The game numbers left, right, middle from 0; the system left, middle, right from 1. Returns -1 for other buttons.
int MouseButton(std::uint8_t button) {
  // Indexed by the system's number: 2, the middle button, stays 2, and 3, the right one, becomes
  // 1.
  constexpr int kButtons[] = {-1, 0, 2, 1};
  return button < std::size(kButtons) ? kButtons[button] : -1;
}

// The system gives fingers any number; the game numbers them from 0.
std::vector<SDL_FingerID> fingers;
// A finger's number is its place in the list, and -1 marks a free place. When finger 0 of two is
// lifted, the other stays 1 and the next to touch becomes 0.
int Finger(const SDL_TouchFingerEvent& touch) {
  const auto known = std::find(fingers.begin(), fingers.end(), touch.fingerId);
  const auto place = known != fingers.end() ? known : std::find(fingers.begin(), fingers.end(), -1);
  // Worked out before push_back, which invalidates the iterators.
  const auto finger = static_cast<int>(place - fingers.begin());
  if (place == fingers.end()) fingers.push_back(touch.fingerId);
  // A release frees the place but still returns its number, which the event needs.
  fingers[finger] = touch.type == SDL_FINGERUP ? -1 : touch.fingerId;
  return finger;
}

// Takes the device's index, which SDL gives only in the event of its connection. Later events
// carry the instance id, so that is what is sent on.
void OpenPad(int device) {
  SDL_GameController* pad = SDL_GameControllerOpen(device);
  if (!pad) return;
  if (const char* name = SDL_GameControllerName(pad)) Log("Pad: " + std::string(name));
  const auto type = SDL_GameControllerGetType(pad);
  // All PlayStation pads count as one layout, and everything else as Xbox.
  const bool playStation =
      type == SDL_CONTROLLER_TYPE_PS3 || type == SDL_CONTROLLER_TYPE_PS4 || type == SDL_CONTROLLER_TYPE_PS5;
  Send({.kind = Kind::PadAdded,
        .name = playStation ? "PS4" : "Xbox",
        .id = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(pad))});
}

void ClosePad(int id) {
  SDL_GameControllerClose(SDL_GameControllerFromInstanceID(id));
  Send({.kind = Kind::PadRemoved, .id = id});
}

void SendPadAxis(const SDL_ControllerAxisEvent& axis) {
  if (axis.axis >= std::size(kPadAxes)) return;
  // The system's range is -32768 to 32767, so the lowest value would fall just below -1.
  const float value = std::max(axis.value / 32767.0f, -1.0f);
  // SDL counts a stick's upward movement as negative; the game wants up to be positive.
  const bool upIsNegative = axis.axis == SDL_CONTROLLER_AXIS_LEFTY || axis.axis == SDL_CONTROLLER_AXIS_RIGHTY;
  Send({.kind = Kind::PadAxis,
        .name = kPadAxes[axis.axis],
        .id = axis.which,
        .value = upIsNegative ? -value : value});
}

bool fingerIsMouse = false;
const PerRun forgetFinger(fingerIsMouse);

void SendTouch(Kind kind, const SDL_TouchFingerEvent& touch) {
  // SDL gives touches as 0..1 from the upper left. (0.25, 0.25) on 1920 x 1080 becomes (480, 810).
  // Finger runs even for touches dropped below, so that their numbers are freed on release.
  InputEvent event{.kind = kind, .id = Finger(touch), .position = Vec2{touch.x, 1 - touch.y} * ScreenSize()};
  if (fingerIsMouse) {
    if (event.id != 0) return;  // 0 is also the left mouse button
    event.kind = kind == Kind::TouchMove ? Kind::PointerMove : Kind::PointerButton;
    event.down = kind == Kind::TouchDown;
  }
  Send(event);
}

}  // namespace

void UseFingerAsMouse(bool on) { fingerIsMouse = on; }

void CancelAll() {
  // Releases may never arrive for these fingers, and their places would stay taken. The next touch
  // starts from 0 again.
  fingers.clear();
  Send({.kind = Kind::AllCancelled});
}

void ReadKeyboard() {
  constexpr SDL_Keycode kEndOfLatin = 0x250;  // keyboards for other scripts print the English letters, too
  std::string printed;
  // Goes by the keys' places on an English keyboard. A French one prints Q at the place of A, so
  // its string begins with Q.
  for (int place = SDL_SCANCODE_A; place <= SDL_SCANCODE_Z; ++place) {
    const auto key = static_cast<SDL_Scancode>(place);
    const SDL_Keycode letter = SDL_GetKeyFromScancode(key);
    // A letter outside the Latin range is replaced by the English one of that place, which keeps
    // one letter for each key.
    printed += letter > ' ' && letter < kEndOfLatin ? SDL_GetKeyName(letter) : SDL_GetScancodeName(key);
  }
  Send({.kind = Kind::Keyboard, .name = printed});
}

// A name can occur twice: the phone's back button also gives "Escape".
std::vector<std::string> KeyNames() {
  std::vector<std::string> names;
  for (int code = 0; code < SDL_NUM_SCANCODES; ++code)
    if (std::string name = KeyName(static_cast<SDL_Scancode>(code)); !name.empty()) names.push_back(name);
  return names;
}

void Rumble(int pad, float slow, float fast) {
  constexpr std::uint32_t kRumbleMilliseconds = 250;
  const auto strength = [](float part) {
    // Strengths outside 0..1 would wrap around in 16 bits.
    return static_cast<std::uint16_t>(std::clamp(part, 0.0f, 1.0f) * 0xFFFF);
  };
  if (SDL_GameController* device = SDL_GameControllerFromInstanceID(pad))
    SDL_GameControllerRumble(device, strength(slow), strength(fast), kRumbleMilliseconds);
}

void Translate(const SDL_Event& event) {
  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      // The system repeats the press of a held key; dropping the repeats leaves one press for each
      // hold.
      if (!event.key.repeat)
        Send({.name = KeyName(event.key.keysym.scancode), .down = event.type == SDL_KEYDOWN});
      break;
    case SDL_KEYMAPCHANGED:
      ReadKeyboard();
      break;
    case SDL_TEXTINPUT:
      Send({.kind = Kind::Text, .name = event.text.text});
      break;
    case SDL_MOUSEMOTION:
      Send({.kind = Kind::PointerMove,
            .position = Pixel(event.motion.windowID, static_cast<float>(event.motion.x),
                              static_cast<float>(event.motion.y))});
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (const int button = MouseButton(event.button.button); button >= 0)
        Send({.kind = Kind::PointerButton,
              .id = button,
              .down = event.type == SDL_MOUSEBUTTONDOWN,
              .position = Pixel(event.button.windowID, static_cast<float>(event.button.x),
                                static_cast<float>(event.button.y))});
      break;
    case SDL_MOUSEWHEEL:
      // Fractions of a notch, as touchpads and fine wheels send them.
      Send({.kind = Kind::Wheel, .value = event.wheel.preciseY});
      break;
    case SDL_FINGERDOWN:
      SendTouch(Kind::TouchDown, event.tfinger);
      break;
    case SDL_FINGERMOTION:
      SendTouch(Kind::TouchMove, event.tfinger);
      break;
    case SDL_FINGERUP:
      SendTouch(Kind::TouchUp, event.tfinger);
      break;
    case SDL_CONTROLLERDEVICEADDED:
      OpenPad(event.cdevice.which);
      break;
    case SDL_CONTROLLERDEVICEREMOVED:
      ClosePad(event.cdevice.which);
      break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
      // SDL knows more buttons than the table names, such as paddles; they are ignored.
      if (event.cbutton.button < std::size(kPadButtons))
        Send({.kind = Kind::PadButton,
              .name = kPadButtons[event.cbutton.button],
              .id = event.cbutton.which,
              .down = event.type == SDL_CONTROLLERBUTTONDOWN});
      break;
    case SDL_CONTROLLERAXISMOTION:
      SendPadAxis(event.caxis);
      break;
    default:
      break;
  }
}

}  // namespace engine::input
