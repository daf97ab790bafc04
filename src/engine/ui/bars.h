// Values from 0 to 1 as bars, which the pointer can drag when their object has a PointerTarget.
#pragma once

#include "engine/ui/picture.h"
#include "engine/ui/pointer.h"

namespace engine {

class ValueBar : public Component, public PointerFollower {
 public:
  RECORD(ValueBar, AS(value_, "value"))

  Event<float> changed;  // also when code sets the value, unless `tell` is false
  float value() const { return value_; }
  void SetValue(float value, bool tell = true);

 protected:
  void OnCreate() override { Show(); }
  virtual void Show() = 0;
  float value_ = 0;
};

// Fills its foreground up to the value, in the direction of the foreground's fillKind.
class Slider : public ValueBar {
 public:
  Ref<SpriteWidget> foreground;
  Ref<Object> thumb;  // moves with the end of the fill
  RECORD(Slider, foreground, thumb)

  void Follow(const Contact& contact) override;

 protected:
  void Show() override;

 private:
  bool IsUpright() const { return foreground->fillKind == Fill::Up || foreground->fillKind == Fill::Down; }
  bool IsBackward() const { return foreground->fillKind == Fill::Left || foreground->fillKind == Fill::Down; }
};

// A vertical bar that shows which part of longer content is visible. Value 0 is the top.
class ScrollBar : public ValueBar {
 public:
  Ref<Widget> track, thumb;
  RECORD(ScrollBar, track, thumb)

  float share() const { return share_; }
  void SetShare(float share);  // the visible part of the content, 0..1
  // A hidden bar takes no pointers. Scroll views hide theirs while all content is visible.
  bool visible() const { return visible_; }
  void SetVisible(bool visible);

  void Follow(const Contact& contact) override;

  void OnLateUpdate() override { Show(); }  // the track may change its size

 protected:
  void Show() override;

 private:
  float ThumbLength() const;
  float share_ = 0.2f;
  bool visible_ = true;
};

}  // namespace engine
