// A group of widgets that are drawn, faded, cut off and touched together.
#pragma once

#include <optional>

#include "engine/core/event.h"
#include "engine/core/listed.h"
#include "engine/graphics/drawn.h"

namespace engine {

// All that belongs to a panel of greater depth stands before all that belongs to a lesser one, whatever the
// objects' places in the tree; of equal panels the newer one is in front.
class Panel : public Listed<Panel> {
 public:
  int depth = 0;
  float alpha = 1;            // fades everything below it, other panels too
  bool takesPointers = true;  // else nothing below it is touched

  bool clips = false;  // shows only what lies in its clip area
  Vec2 clipCenter, clipSize{100, 100};
  Vec2 clipOffset;  // moved by scrolling, against the panel's own position
  Vec2 softness;    // over how much the edges fade
  RECORD(Panel, depth, alpha, takesPointers, clips, clipCenter, clipSize, clipOffset, softness)

  Event<Panel&> clipMoved;

  Rect ClipArea() const;  // in its own space
  void MoveClip(Vec2 by);
};

// What the panels above an object make of it.
struct PanelView {
  const Panel* panel = nullptr;  // the nearest one
  float alpha = 1;
  bool takesPointers = true;
  std::optional<DrawClip> clip;

  explicit PanelView(const Object& object);
  // Its place in the drawing order. A renderer that is no widget takes the panel's depth as sortingOrder, and
  // then stands before the panel's widgets.
  DrawOrder Order(int depth, std::uint64_t serial) const;
};

// The smallest upright rectangle around one that was put elsewhere, and around two of them.
Rect Around(const Mat4& place, const Rect& box);
Rect Around(const Rect& a, const Rect& b);

}  // namespace engine
