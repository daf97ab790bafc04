// Small controls that answer clicks, keys and fingers. Each works on its own object, which gets a
// PointerTarget when it has none.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/picture.h"
#include "engine/ui/pointer.h"

namespace engine {

// Tints a widget by what the pointer does with its object's target.
class Button : public Component {
 public:
  Ref<SpriteWidget> picture;
  std::string normalSprite;  // the picture's name, unless empty
  Color normal, hovered, pressed{0.8f, 0.8f, 0.8f, 1}, disabled{0.4f, 0.4f, 0.4f, 1};
  RECORD(Button, picture, normalSprite, normal, hovered, pressed, disabled)

  void OnLateUpdate() override;

 private:
  const Color* shown_ = nullptr;  // one of the four; colours that others set stay until it changes
};

class Toggle : public Component {
 public:
  Ref<Widget> mark;  // shown while it is on
  int group = 0;     // of all toggles with the same number, except 0, one is on
  RECORD(Toggle, mark, group, AS(value_, "value"))

  Event<bool> changed;  // also when code sets the value, unless it says not to tell
  bool value() const { return value_; }
  void SetValue(bool value, bool tell = true);

 protected:
  void OnCreate() override;

 private:
  void Flip();
  bool value_ = false;
};

// Shows one of several texts and lets the player choose another from a list.
class DropDown : public Component {
 public:
  std::vector<std::string> items;
  Ref<Label> label;  // shows the chosen one
  Ref<Grid> list;    // opened by a click
  Ref<Object> row;   // inactive, with a label in it; copied for every item
  RECORD(DropDown, items, label, list, row, AS(value_, "value"))

  Event<int> changed;  // also when code sets the value, unless it says not to tell
  int value() const { return value_; }
  void SetValue(int value, bool tell = true);

 protected:
  void OnCreate() override;

 private:
  void OpenOrClose();
  void Close();
  int value_ = 0;
};

// A line of text that the player writes. It has the keyboard from a click on it until one elsewhere.
class TextInput : public Component {
 public:
  Ref<Label> label;
  std::string text;
  std::string defaultText;  // shown while there is no text
  int longest = 0;          // characters; 0: any number
  RECORD(TextInput, label, text, defaultText, longest)

  Event<> changed;  // by the player
  bool HasKeyboard() const;
  void TakeKeyboard();

  void OnUpdate() override;

 protected:
  void OnCreate() override;
};

// A button for a finger: while it is held, so is an on-screen control of engine/input.
class TouchButton : public Component {
 public:
  std::string control = "TouchX";
  std::shared_ptr<Sprite> normal, pressed;  // pictures for the object's sprite widget
  RECORD(TouchButton, control, normal, pressed)

  void ShowPicture();  // after the pictures were changed

 protected:
  void OnCreate() override;
  void OnDisable() override { Hold(false); }

 private:
  void Press() { Hold(true); }
  void Release() { Hold(false); }
  void Hold(bool held);
  bool held_ = false;
};

// A stick for a finger. Its centre is its object, wherever that is moved to while it is free.
class TouchStick : public Component, public PointerFollower {
 public:
  Ref<Object> knob;
  float radius = 100;  // layout units
  RECORD(TouchStick, knob, radius)

  Event<Vec2> moved;  // at most 1 long
  Event<> released;
  Vec2 value() const { return value_; }
  void Follow(const Contact& contact) override;

 protected:
  void OnCreate() override { object().GetOrAdd<PointerTarget>(); }
  void OnDisable() override { Set({}); }

 private:
  void Set(Vec2 value);
  Vec2 value_;
};

}  // namespace engine
