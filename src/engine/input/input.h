// What the player's hands do: keys, mouse, touches and pads, as of the beginning of this frame.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/math/vector.h"

namespace engine {

// One thing that happened. The window sends them; on-screen controls, tests and scripts of inputs send their
// own.
struct InputEvent {
  enum class Kind {
    Key,  // or an on-screen button
    Text,
    PointerMove,
    PointerButton,
    Wheel,
    TouchDown,
    TouchMove,
    TouchUp,
    PadAdded,
    PadRemoved,
    PadButton,  // like Key
    PadAxis     // or an on-screen stick
  };
  Kind kind = Kind::Key;
  // The control; the text typed; of a new pad, how it numbers its buttons: "Xbox" or "PS4".
  std::string name{};
  int id = 0;  // mouse button (0 left, 1 right, 2 middle), finger, or pad
  bool down = false;
  float value = 0;  // wheel notches; axis -1..1, right and up positive; trigger 0..1
  Vec2 position{};  // pixels from the lower left corner
};

namespace input {

void Send(InputEvent event);  // takes effect with the next frame

// Everything that can be held has a name, and so does everything that can be pushed aside:
//   keys              "A", "0", "Space", "Escape", "Tab", "LeftShift", "LeftCtrl", "LeftAlt", "Up", "F1", …
//   mouse             "MouseLeft", "MouseRight", "MouseMiddle"
//   pad buttons       "South", "East", "West", "North", "LeftShoulder", "RightShoulder", "LeftStick", "RightStick",
//                     "Back", "Start", "Guide", "PadUp", "PadDown", "PadLeft", "PadRight"
//   pad axes          "LeftX", "LeftY", "RightX", "RightY", "LeftTrigger", "RightTrigger"
//   on-screen         "TouchX", "TouchY", "TouchQ", "TouchLB", "TouchDodge"; axes "TouchStickX", "TouchStickY"
// Asking for another name is logged once, and answers no.
bool IsControl(std::string_view name);
bool Held(std::string_view control);
bool Pressed(std::string_view control);  // went down in this frame; a quick tap may be released in it too
bool Released(std::string_view control);
bool AnyPressed();  // any key, button or touch
bool AnyPadButtonHeld();
const std::string& TypedText();  // of this frame

// While a developer types into a panel, keys are no controls of the game: none is held, and none was pressed.
// The panel asks for them here.
void SetTyping(bool typing);
bool KeyHeld(std::string_view key);
bool KeyPressed(std::string_view key);

// Named axes and buttons, bound to controls by one file. A binding with a mistake is logged and left out.
// Asking for a name that is not bound is logged once and answers 0.
//
//   { "deadZone": 0.2,
//     "axes":    { "Walk":  {"minus": ["A", "Left"], "plus": ["D", "Right"]},      keys or buttons
//                  "Stick": {"axis": "LeftX"},
//                  "Brake": {"axis": "LeftTrigger", "rest": -1} },                 -1 released … 1 pressed
//     "buttons": { "Jump":  "Space",
//                  "0":     {"Xbox": "South", "PS4": "West"} } }                   by the pad that is connected
bool LoadBindings(std::string_view json);  // false when it is no such file or anything in it was left out
float Axis(std::string_view name);         // exactly 0 within the dead zone
bool ButtonHeld(std::string_view name);
bool ButtonPressed(std::string_view name);
bool ButtonReleased(std::string_view name);

// The mouse is pointer -1, -2, -3 for its left, right and middle button; fingers count from 0.
struct Pointer {
  int id = -1;
  Vec2 position{}, moved{};
  bool pressed = false, held = false, released = false;
};
// Every mouse button and finger that is down, went down or came up; the mouse's left button always.
std::span<const Pointer> Pointers();
Vec2 MousePosition();
float Wheel();
std::span<const Pointer> Touches();

// Of each connected pad, how it numbers its buttons.
std::vector<std::string> PadNames();
// The same of the one in the player's hands: the first, unless he says otherwise until another comes or goes.
void SetPadKind(const std::string& kind);
Event<const std::string&>& PadKindSet();
// Strengths 0..1 of the first pad's slow and fast motor, in place of what it did before. False without a pad.
bool Vibrate(float slow, float fast, float seconds);
Vec2 Vibration();  // the strengths at this moment

void Reset();  // everything released, no pads, no bindings

}  // namespace input
}  // namespace engine
