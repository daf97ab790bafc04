// A window onto something larger: what lies below its object moves behind the panel's clip area.
#pragma once

#include "engine/ui/bars.h"
#include "engine/ui/panel.h"

namespace engine {

// Stands beside a Panel that clips. Dragging any target below it, or on one that names it with DragsView,
// moves the content, which runs on for a while and comes back when it left the edge; so does the wheel.
class ScrollView : public Component, public PointerFollower {
 public:
  bool horizontal = false, vertical = true;
  Ref<ScrollBar> verticalBar;
  RECORD(ScrollView, horizontal, vertical, verticalBar)

  // To be called when the content has changed: brings it back within the edges and adapts the bars.
  void UpdatePosition();
  void ResetPosition() { ScrollTo({0, 0}); }
  // 0, 0 is the beginning (upper left), 1, 1 the end; at once. 0.5 centres content that is smaller.
  void ScrollTo(Vec2 share);
  Vec2 value() const;
  // By layout units, right and down; stops at the edges.
  void ScrollBy(Vec2 units);

  void Follow(const Contact& contact) override;
  bool Turn(float wheelNotches) override;

  void OnLateUpdate() override;

 protected:
  void OnEnable() override;

 private:
  struct Range {
    Vec2 position;  // how far the content has been scrolled
    Vec2 length;    // how far it can be; less than 0: the room that the content leaves free
    float share;    // of its height that is seen at a time
  };
  Range Measure() const;
  void Move(Vec2 by);
  void ShowBar(const Range& range);

  Vec2 speed_;  // units a second
  bool held_ = false, moves_ = false;
  Ref<ScrollBar> heard_;  // the bar it listens to
};

// Lets a target that does not lie below a scroll view drag it all the same.
class DragsView : public Component, public PointerFollower {
 public:
  Ref<ScrollView> view;
  RECORD(DragsView, view)

  void Follow(const Contact& contact) override {
    if (view) view->Follow(contact);
  }
  bool Turn(float wheelNotches) override { return view && view->Turn(wheelNotches); }
};

}  // namespace engine
