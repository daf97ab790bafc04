// Helpers for the widgets of screens.
#pragma once

#include <cmath>
#include <functional>
#include <initializer_list>
#include <limits>
#include <string>

#include "data/config/screen_config.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace engine {
class Label;
}

namespace QVFw {

using QV::ScreenConfig;

// Finds a screen's widgets by the names of their objects, or by paths, and logs those that are missing:
//
//   BindChildren(object(), {{"title", title}, {"btnOk", confirm}, {"list/Slider", slider}});
struct ChildBinding {
  template <class T>
  ChildBinding(std::string name, Ref<T>& widget)
      : name(std::move(name)), set([&widget](Object* child) {
          if constexpr (std::is_same_v<T, Object>)
            widget = child;
          else
            widget = child ? child->Get<T>() : nullptr;
          return static_cast<bool>(widget);
        }) {}
  std::string name;
  std::function<bool(Object* child)> set;
};
void BindChildren(const Object& root, std::initializer_list<ChildBinding> children);

// These fill in a row or a panel. Parts are named as for Object::Find; a missing one is ignored.
void SetText(const Object* parent, std::string_view label, const std::string& text);
void ShowPart(const Object* parent, std::string_view part, bool shown);
void Write(const Ref<Label>& label, const std::string& text);

void SetScale(Object& object, float scale);  // in all directions; 0 hides the object, but keeps it active

// Places a row below the rows before it, and adds its height to `total`. The row's origin is its middle.
void StackRow(Object& row, float height, float gap, float& total);

// Copies the pattern of a list to the parent's place and size.
Object* CloneEntry(const Object& pattern, Object* parent, bool active = true);

void DestroyChildren(const Object& parent);

// Wraps a callback that may come late: it does nothing once the owner is gone.
template <class Act>
auto WhileThere(const Component* owner, Act act) {
  return [owner = Ref(owner), act = std::move(act)](auto&&...) {
    if (owner) act();
  };
}

// Translates to the player's language: a text of the tables, or a text of the screens by its number.
std::string Say(const std::string& text);
std::string Say(std::uint32_t text);

// Sounds of all screens.
constexpr std::uint32_t kCloseSound = 300, kChooseSound = 302, kRefusalSound = 304, kMoveSound = 305,
                        kChangeSound = 306, kOpenSound = 307;
void PlayUISound(std::uint32_t audioId);

// Turns a held direction into steps: the first comes soon, the others more slowly. Poll it once a frame.
// A direction that is held from the beginning makes none until it is released: the player was walking as the screen
// opened.
struct AxisRepeat {
  float crossStep = 1.5f;                        // count per frame of a pad's cross; its stick counts 1
  float due = ScreenConfig::JoystickCrossCount;  // a step is due at this count
  float count = -std::numeric_limits<float>::infinity();  // until the direction is released
  bool repeats = true;                                    // a step was made since the direction was released

  int Poll(float stick, float cross);  // -1, 0 or 1
  void Wait(float ratio) {             // delays the next step
    if (std::isfinite(count)) count = -ScreenConfig::JoystickCrossCount * ratio;
    repeats = true;
  }
};

}  // namespace QVFw
