// Small controls for pointer, keyboard and touch. All but Button add a PointerTarget to their object when it has none.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/picture.h"
#include "engine/ui/pointer.h"

namespace engine {

// Tints a widget by the state of its object's PointerTarget.
class Button : public Component {
 public:
  Ref<SpriteWidget> picture;
  std::string normalSprite;  // sprite to show; empty: unchanged
  Color normal, hovered, pressed{0.8f, 0.8f, 0.8f, 1}, disabled{0.4f, 0.4f, 0.4f, 1};
  RECORD(Button, picture, normalSprite, normal, hovered, pressed, disabled)

  void OnLateUpdate() override;

 private:
  // The colour applied last. Colours that other code sets stay until the state changes.
  const Color* shown_ = nullptr;
};

class Toggle : public Component {
 public:
  Ref<Widget> mark;  // shown while it is on
  int group = 0;     // one toggle of each group is on; 0: no group
  RECORD(Toggle, mark, group, AS(value_, "value"))

  Event<bool> changed;  // also when code sets the value, unless `tell` is false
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

  Event<int> changed;  // also when code sets the value, unless `tell` is false
  int value() const { return value_; }
  void SetValue(int value, bool tell = true);

 protected:
  void OnCreate() override;

 private:
  void OpenOrClose();
  void Close();
  int value_ = 0;
};

// A line of text that the player edits. It has the keyboard from a click on it until Return or a click elsewhere.
class TextInput : public Component {
 public:
  Ref<Label> label;
  std::string text;
  std::string defaultText;  // shown while there is no text
  int longest = 0;          // maximum length in characters; 0: unlimited
  RECORD(TextInput, label, text, defaultText, longest)

  Event<> changed;  // by the player
  bool HasKeyboard() const;
  void TakeKeyboard();
  static bool AnyHasKeyboard();

  void OnUpdate() override;

 protected:
  void OnCreate() override;
};

// A touch button: holding it holds the input control of that name.
class TouchButton : public Component {
 public:
  std::string control = "TouchX";
  std::shared_ptr<Sprite> normal, pressed;  // pictures for the object's sprite widget
  RECORD(TouchButton, control, normal, pressed)

  void ShowPicture();  // call after changing the pictures

 protected:
  void OnCreate() override;
  void OnDisable() override { Hold(false); }

 private:
  void Press() { Hold(true); }
  void Release() { Hold(false); }
  void Hold(bool held);
  bool held_ = false;
};

// A touch stick, centred on its object. The object can be moved while the stick is free.
class TouchStick : public Component, public PointerFollower {
 public:
  Ref<Object> knob;
  float radius = 100;  // layout units
  RECORD(TouchStick, knob, radius)

  Event<Vec2> moved;  // length 0..1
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
