// Scrolls the content below its object behind the clip area of a panel.
#pragma once

#include "engine/ui/bars.h"
#include "engine/ui/panel.h"

namespace engine {

// Belongs on the object of a clipping Panel. The player moves the content with the wheel, or by dragging any target
// below the view or one with DragsView. The content then slows down, and springs back when it has left the edge.
class ScrollView : public Component, public PointerFollower {
 public:
  bool horizontal = false, vertical = true;
  Ref<ScrollBar> verticalBar;
  RECORD(ScrollView, horizontal, vertical, verticalBar)

  // Call after the content has changed: moves it back within the edges and updates the bar.
  void UpdatePosition();
  void ResetPosition() { ScrollTo({0, 0}); }
  // Jumps to a position: 0, 0 is the upper left, 1, 1 the lower right end. 0.5 centres content that is
  // smaller than the view.
  void ScrollTo(Vec2 share);
  Vec2 value() const;
  // By layout units, right and down; stops at the edges.
  void ScrollBy(Vec2 units);

  void Follow(const Contact& contact) override;
  bool CanMove() const override;
  bool Turn(float wheelNotches) override;

  void OnLateUpdate() override;

 protected:
  void OnEnable() override;

 private:
  struct Range {
    Vec2 position;  // how far the content has been scrolled
    Vec2 length;    // how far it can be scrolled; negative: free space around smaller content
    float share;    // the visible part of the content's height, 0..1
  };
  Range Measure() const;
  void Move(Vec2 by);
  void ShowBar(const Range& range);

  Vec2 speed_;  // units a second
  bool held_ = false, moves_ = false;
  Ref<ScrollBar> heard_;  // the bar it listens to
};

// Lets a target outside a scroll view drag its content.
class DragsView : public Component, public PointerFollower {
 public:
  Ref<ScrollView> view;
  RECORD(DragsView, view)

  void Follow(const Contact& contact) override {
    if (view) view->Follow(contact);
  }
  bool CanMove() const override { return view && view->CanMove(); }
  bool Turn(float wheelNotches) override { return view && view->Turn(wheelNotches); }
};

}  // namespace engine
