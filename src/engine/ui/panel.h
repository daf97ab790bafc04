// A group of widgets that are drawn, faded, clipped and touched together.
#pragma once

#include <optional>

#include "engine/core/event.h"
#include "engine/core/listed.h"
#include "engine/graphics/drawn.h"

namespace engine {

// A panel with a greater depth is in front of others, with all its widgets, whatever the objects' places in
// the tree. Of panels with equal depth, the newer one is in front.
class Panel : public Listed<Panel> {
 public:
  int depth = 0;
  float alpha = 1;            // fades everything below it, other panels too
  bool takesPointers = true;  // false: nothing below it receives pointer events

  bool clips = false;  // shows only what lies in its clip area
  Vec2 clipCenter, clipSize{100, 100};
  Vec2 clipOffset;  // changed by scrolling, opposite to the panel's own position
  Vec2 softness;    // width of the fading edges
  RECORD(Panel, depth, alpha, takesPointers, clips, clipCenter, clipSize, clipOffset, softness)

  Event<Panel&> clipMoved;

  Rect ClipArea() const;  // in its own space
  void MoveClip(Vec2 by);
};

// The combined effect of all panels on an object and above it.
struct PanelView {
  const Panel* panel = nullptr;  // the nearest one
  float alpha = 1;
  bool takesPointers = true;
  std::optional<DrawClip> clip;

  explicit PanelView(const Object& object);
  // The drawing order of a widget. Other renderers with the panel's depth as sortingOrder are in front of the
  // panel's widgets.
  DrawOrder Order(int depth, std::uint64_t serial) const;
};

// The axis-aligned bounding box of a transformed rectangle, and of two rectangles.
Rect Around(const Mat4& place, const Rect& box);
Rect Around(const Rect& a, const Rect& b);

}  // namespace engine
