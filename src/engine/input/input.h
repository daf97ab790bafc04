// What the player's hands do: keys, mouse, touches and pads, as of the beginning of this frame.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"

namespace engine {

// One thing that happened. The window sends them; tests and scripts of inputs may send their own.
struct InputEvent {
  enum class Kind {
    Key,
    Text,
    PointerMove,
    PointerButton,
    Wheel,
    TouchDown,
    TouchMove,
    TouchUp,
    PadAdded,
    PadRemoved,
    PadButton,
    PadAxis
  };
  Kind kind = Kind::Key;
  std::string
      name;    // key, pad button or pad axis: "Space", "A", "LeftShift", "South", "LeftX"; or the text typed
  int id = 0;  // mouse button (0 left, 1 right, 2 middle), finger, or pad
  bool down = false;
  float value = 0;  // wheel notches, pad axis -1..1
  Vec2 position;    // pixels from the lower left corner
};

namespace input {

void Send(InputEvent event);  // takes effect with the next frame

bool Held(std::string_view key);
bool Pressed(std::string_view key);  // went down in this frame
bool Released(std::string_view key);
bool AnyPressed();               // any key, button or touch
const std::string& TypedText();  // of this frame

// Named axes and buttons from the binding file. An unknown name is logged once and reads 0.
bool LoadBindings(std::string_view json);
float Axis(std::string_view name);  // exactly 0 within the dead zone
bool ButtonHeld(std::string_view name);
bool ButtonPressed(std::string_view name);
bool ButtonReleased(std::string_view name);

// The mouse is pointer -1, -2, -3 for its left, right and middle button; fingers count from 0.
struct Pointer {
  int id = -1;
  Vec2 position, moved;
  bool pressed = false, held = false, released = false;
};
// Every mouse button and finger that is down, went down or came up; the mouse's left button always.
std::span<const Pointer> Pointers();
Vec2 MousePosition();
float Wheel();
std::span<const Pointer> Touches();

std::vector<std::string> PadNames();  // connected pads
// Strengths 0..1 of the slow and the fast motor. False when no pad can.
bool Vibrate(float slow, float fast, float seconds);

void Reset();  // everything released, no pads, no bindings

}  // namespace input
}  // namespace engine
