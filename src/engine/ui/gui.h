// Panels for developers, written down as they are drawn. Everything here is called from OnGui, in each frame
// in which it shows:
//
//   gui::Window window("调试", {10, 10}, {400, 300});
//   if (gui::Button("保存")) Save();
#pragma once

#include <string>

#include "engine/math/vector.h"

namespace engine::gui {

// Until it goes out of scope, what follows stands in it. Pixels, from the upper left corner of the screen;
// the developer may move it.
class Window {
 public:
  Window(const std::string& title, Vec2 position, Vec2 size);
  ~Window();
  Window(const Window&) = delete;
};

// The same for a part of a window that scrolls. Height 0: all that is left.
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
// A line that takes the keyboard while nothing else has it; true when Enter ended it.
bool Command(const std::string& name, std::string& line);
bool Slide(const std::string& name, float& value, float low, float high);
void SameLine();  // what follows stands on the right of what came before

// Something is typed into a panel; a panel lies over that pixel. Neither keys nor what points there mean anything to the
// game.
bool HasKeyboard();
bool Covers(Vec2 pixel);

}  // namespace engine::gui
