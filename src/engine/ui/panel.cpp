/*
 * Walks from an object up through its parents and combines the enabled panels it meets into one
 * fade, pointer setting and world-space clip rectangle. The nearest panel then joins a widget's
 * depth and serial in a sortable drawing key. Bounding boxes let rotated panels take part in the
 * clipping.
 */
#include "engine/ui/panel.h"

#include "engine/graphics/renderer.h"

namespace engine {

namespace {

// Rectangles that don't meet give a zero size, not a negative one.
Rect Common(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(std::min(a.x + a.width, b.x + b.width) - x, 0.0f),
          std::max(std::min(a.y + a.height, b.y + b.height) - y, 0.0f)};
}

}  // namespace

Rect Panel::ClipArea() const {
  const Vec2 corner = clipCenter + clipOffset - clipSize / 2;
  return {corner.x, corner.y, clipSize.x, clipSize.y};
}

void Panel::MoveClip(Vec2 by) {
  clipOffset += by;
  clipMoved(*this);
}

PanelView::PanelView(const Object& object) {
  for (const Object* above = &object; above; above = above->parent()) {
    const Panel* found = above->Get<Panel>();
    if (!found || !found->enabled()) continue;
    if (!panel) panel = found;
    alpha *= found->alpha;
    takesPointers = takesPointers && found->takesPointers;
    if (!found->clips) continue;
    const Rect area = Around(above->LocalToWorld(), found->ClipArea());
    if (clip)
      clip->area = Common(clip->area, area);
    else
      clip = DrawClip{area, found->softness * above->scale().XY()};
  }
}

DrawOrder PanelView::Order(int depth, std::uint64_t serial) const {
  const auto& all = Panel::Enabled();
  // The search needs the panels in ascending serial order. Rank 0 is left for widgets without a
  // panel.
  const auto rank =
      panel ? std::ranges::lower_bound(all, panel->Serial(), {}, &Panel::Serial) - all.begin() + 1 : 0;
  // Shifted to be unsigned, so that negative depths sort first: -1 becomes 0x7FFF, 0 becomes
  // 0x8000. More than 16 bits would spill into the rank above it in the key.
  const auto within = static_cast<std::uint64_t>(std::clamp(depth, -0x8000, 0x7FFF) + 0x8000);
  DrawOrder order;
  order.order = panel ? panel->depth : 0;
  order.depth = 1e9f;  // behind renderers of the same order
  order.serial = static_cast<std::uint64_t>(rank) << 48 | within << 32 | (serial & 0xFFFFFFFF);
  return order;
}

Rect Around(const Mat4& place, const Rect& box) {
  const auto corner = [&](float x, float y) {
    const Vec3 at = place.Point({box.x + x * box.width, box.y + y * box.height});
    return Rect{at.x, at.y, 0, 0};
  };
  // Both diagonals are needed, as under rotation any corner may be the outermost.
  return Around(Around(corner(0, 0), corner(1, 1)), Around(corner(1, 0), corner(0, 1)));
}

Rect Around(const Rect& a, const Rect& b) {
  const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

}  // namespace engine
