// The player's input: the state of keys, mouse, touches and pads at the beginning of this frame.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/event.h"
#include "engine/math/vector.h"

namespace engine {

// One input event. The window sends them, and so do on-screen controls, tests and input scripts.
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
    PadButton,    // like Key
    PadAxis,      // or an on-screen stick
    Keyboard,     // the player's keyboard, or its layout, has changed
    AllCancelled  // releases everything that is held, without a click
  };
  Kind kind = Kind::Key;
  // The control; for Text, what was typed; for PadAdded, the button layout: "Xbox" or "PS4"; for Keyboard, what the
  // keys "A" to "Z" print: "QBCDEFGHIJKL,NOPARSTUVZXYW" on a French one.
  std::string name{};
  int id = 0;  // mouse button (0 left, 1 right, 2 middle), finger, or pad
  bool down = false;
  float value = 0;  // wheel notches; axis -1..1, right and up positive; trigger 0..1
  Vec2 position{};  // pixels from the lower left corner
};

namespace input {

void Send(InputEvent event);  // takes effect with the next frame
// Takes effect at once, except for the end of a tap: on-screen controls hear of a finger after this frame's events.
void SendNow(const InputEvent& event);

// Names of the controls:
//   keys              "A", "0", "Space", "Escape", "Tab", "LeftShift", "LeftCtrl", "LeftAlt", "Up", "F1", …
//   mouse             "MouseLeft", "MouseRight", "MouseMiddle"
//   pad buttons       "South", "East", "West", "North", "LeftShoulder", "RightShoulder", "LeftStick", "RightStick",
//                     "Back", "Start", "Guide", "PadUp", "PadDown", "PadLeft", "PadRight"
//   pad axes          "LeftX", "LeftY", "RightX", "RightY", "LeftTrigger", "RightTrigger"
//   on-screen         "TouchX", "TouchY", "TouchQ", "TouchLB", "TouchDodge"; axes "TouchStickX", "TouchStickY"
// An unknown name is logged once and counts as released.
bool IsControl(std::string_view name);
bool Held(std::string_view control);
// True when it went down in this frame. Released follows a frame later at the earliest, but not when AllCancelled ends
// the press.
bool Pressed(std::string_view control);
bool Released(std::string_view control);
bool Cancelled();   // true in the frame in which AllCancelled has ended all presses
bool AnyPressed();  // any key, button or touch
bool AnyPadButtonHeld();
// Ends all presses of keys and buttons in this frame, so that none of them acts twice.
void Consume();
const std::string& TypedText();  // of this frame

// A key is named by its place, with the letter that an English keyboard prints there. Returns what the player's own
// keyboard prints on a key from 'A' to 'Z'. Texts contain it as [W]: see ui/text.h.
std::string_view PrintedOn(char key);  // valid for this frame
int KeyboardChanges();                 // how often the keyboard or its layout has changed

// While a developer types into a panel, every key counts as released for the game. The panel itself reads
// keys with KeyHeld and KeyPressed.
void SetTyping(bool typing);
bool KeyHeld(std::string_view key);
bool KeyPressed(std::string_view key);

// Named axes and buttons, bound to controls by one JSON file. An invalid binding is logged and left out. An
// unbound name is logged once and reads as 0 or released.
//
//   { "deadZone": 0.2,
//     "axes":    { "Walk":  {"minus": ["A", "Left"], "plus": ["D", "Right"]},      keys or buttons
//                  "Stick": {"axis": "LeftX"},
//                  "Brake": {"axis": "LeftTrigger", "rest": -1} },                 -1 released … 1 pressed
//     "buttons": { "Jump":  "Space",
//                  "0":     {"Xbox": "South", "PS4": "West"} } }                   by the pad that is connected
bool LoadBindings(std::string_view json);  // false when the file or a binding in it is invalid
float Axis(std::string_view name);         // exactly 0 within the dead zone
bool ButtonHeld(std::string_view name);
bool ButtonPressed(std::string_view name);
bool ButtonReleased(std::string_view name);

// The mouse is pointer -1, -2, -3 for its left, right and middle button; fingers count from 0.
struct Pointer {
  int id = -1;
  Vec2 position{}, moved{};
  bool pressed = false, held = false, released = false;
  bool cancelled = false;  // released without the player's will, for example by a call: it chooses nothing
};
// Every mouse button and finger that is held, or was pressed or released in this frame. Always includes the
// left mouse button.
std::span<const Pointer> Pointers();
Vec2 MousePosition();
float Wheel();
std::span<const Pointer> Touches();

// The button layout of each connected pad: "Xbox" or "PS4".
std::vector<std::string> PadNames();
// Sets the layout that named buttons use. Connecting or removing a pad sets it to that of the first pad,
// or to "" without one.
void SetPadKind(const std::string& kind);
Event<const std::string&>& PadKindSet();
// Vibrates the first pad until the next call; strengths 0..1 of its slow and fast motor.
void Vibrate(float slow, float fast);
Vec2 Vibration();  // the current strengths

void Reset();  // everything released, no pads, no bindings

}  // namespace input
}  // namespace engine
