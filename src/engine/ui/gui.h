// Immediate-mode panels for developers. Call everything here from OnGui, in every frame in which it shows:
//
//   gui::Window window("调试", {10, 10}, {400, 300});
//   if (gui::Button("保存")) Save();
#pragma once

#include <string>

#include "engine/math/vector.h"

namespace engine::gui {

// A window that contains everything called while this object exists. Pixels, from the upper left corner of
// the screen; the developer can move it, until it closes.
class Window {
 public:
  Window(const std::string& title, Vec2 position, Vec2 size);
  ~Window();
  Window(const Window&) = delete;
};

// A scrolling part of a window, used in the same way. Height 0: all that is left.
class List {
 public:
  explicit List(const std::string& name, float height = 0);
  ~List();
  List(const List&) = delete;
};

void Text(const std::string& text, const Color& color = {});
bool Button(const std::string& text);               // true when it was clicked
bool Toggle(const std::string& text, bool& value);  // these three: true when the value was changed
bool Input(const std::string& name, std::string& text);
// A line that takes the keyboard while nothing else has it. Returns true when Enter is pressed.
bool Command(const std::string& name, std::string& line);
bool Slide(const std::string& name, float& value, float low, float high);
void SameLine();  // puts the next element to the right of the last one

// Whether a panel has the keyboard, and whether one covers a pixel. The game ignores such keys and pointers.
bool HasKeyboard();
bool Covers(Vec2 pixel);

}  // namespace engine::gui
