// What many screens do with their widgets.
#pragma once

#include <functional>
#include <initializer_list>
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

// Whether a screen's template names that part of a panel; logged once when it does not, and the panel does without it.
// What the screen's own fields lack is told when the template is read.
bool Has(const Component& screen, bool part, const char* name);

// Fill in a row or a panel, whose parts are named as Object::Find takes them. Nothing happens where one is missing.
void SetText(const Object* parent, std::string_view label, const std::string& text);
void ShowPart(const Object* parent, std::string_view part, bool shown);
void Write(const Ref<Label>& label, const std::string& text);

void SetScale(Object& object, float scale);  // in all directions; 0 hides it, and it goes on with its work

// Puts a row below those before it, whose heights add up in total. It stands on its middle.
void StackRow(Object& row, float height, float gap, float& total);

// A copy of a list's pattern, at its parent's own place and size.
Object* CloneEntry(const Object& pattern, Object* parent, bool active = true);

void DestroyChildren(const Object& parent);

// A callback for what comes late, as answers do: nothing happens when the owner is gone by then.
template <class Act>
auto WhileThere(const Component* owner, Act act) {
  return [owner = Ref(owner), act = std::move(act)](auto&&...) {
    if (owner) act();
  };
}

// In the player's language: a text of the tables, and one of the screens by its number.
std::string Say(const std::string& text);
std::string Say(std::uint32_t text);

// Sounds of all screens.
constexpr std::uint32_t kCloseSound = 300, kChooseSound = 302, kRefusalSound = 304, kMoveSound = 305,
                        kChangeSound = 306, kOpenSound = 307;
void PlayUISound(std::uint32_t audioId);

// Turns a direction that is held into steps: one soon, the others slower. Asked once a frame.
struct AxisRepeat {
  float crossStep = 1.5f;                          // a pad's cross counts so much a frame, its stick 1
  float due = ScreenConfig::JoystickCrossCount;    // steps when it has counted so far
  float count = ScreenConfig::JoystickCrossCount;  // so the first step comes at once
  bool repeats = false;                            // it stepped since it was let go

  int Poll(float stick, float cross);  // -1, 0 or 1
  void Wait(float ratio) {             // before the next step
    count = -ScreenConfig::JoystickCrossCount * ratio;
    repeats = true;
  }
};

}  // namespace QVFw
