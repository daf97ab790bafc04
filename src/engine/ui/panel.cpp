#include "engine/ui/panel.h"

#include "engine/graphics/renderer.h"

namespace engine {

REGISTER(Panel)

namespace {

std::vector<const Panel*> panels;  // enabled ones, in order of creation

bool IsOlder(const Panel* a, const Panel* b) { return a->Serial() < b->Serial(); }

Rect Common(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(std::min(a.x + a.width, b.x + b.width) - x, 0.0f),
          std::max(std::min(a.y + a.height, b.y + b.height) - y, 0.0f)};
}

}  // namespace

void Panel::OnEnable() { panels.insert(std::upper_bound(panels.begin(), panels.end(), this, IsOlder), this); }
void Panel::OnDisable() { std::erase(panels, this); }
std::size_t Panel::Rank() const {
  return std::lower_bound(panels.begin(), panels.end(), this, IsOlder) - panels.begin() + 1;
}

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
  const auto rank = static_cast<std::uint64_t>(panel ? panel->Rank() : 0);
  const auto within = static_cast<std::uint64_t>(std::clamp(depth, -0x8000, 0x7FFF) + 0x8000);
  DrawOrder order;
  order.layer = SortingLayer(panel ? panel->sortingLayer : "Default");
  order.order = panel ? panel->depth : 0;
  order.depth = 1e9f;  // behind renderers of the same order
  order.serial = rank << 48 | within << 32 | (serial & 0xFFFFFFFF);
  return order;
}

Rect Around(const Mat4& place, const Rect& box) {
  const auto corner = [&](float x, float y) {
    const Vec3 at = place.Point({box.x + x * box.width, box.y + y * box.height});
    return Rect{at.x, at.y, 0, 0};
  };
  return Around(Around(corner(0, 0), corner(1, 1)), Around(corner(1, 0), corner(0, 1)));
}

Rect Around(const Rect& a, const Rect& b) {
  const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

}  // namespace engine
