#include "engine/ui/layout.h"

#include "engine/ui/screen_root.h"
#include "engine/ui/widget.h"

namespace engine {

void Anchor::Apply() {
  constexpr Vec2 kSides[] = {{0, 0},    {0, 0.5f}, {0, 1},    {0.5f, 1},   {1, 1},
                             {1, 0.5f}, {1, 0},    {0.5f, 0}, {0.5f, 0.5f}};
  const ScreenRoot* root = ScreenRoot::Get();
  if (!root || (object().parent() && IsFlat(*object().parent())))
    return;  // hidden: with a scale of 0 no position can be calculated
  const Rect area = root->Area();
  const Vec2 at = Vec2{area.x, area.y} + kSides[static_cast<int>(side)] * Vec2{area.width, area.height};
  const Vec3 world = root->object().ToWorld(at + offset);
  object().SetPosition({world.x, world.y, object().position().z});
}

std::vector<Object*> Grid::Cells() const {
  std::vector<Object*> cells = object().children();
  if (skipInactive) std::erase_if(cells, [](const Object* child) { return !child->activeSelf(); });
  return cells;
}

void Grid::Reposition() {
  const auto cells = Cells();
  const int count = static_cast<int>(cells.size());
  if (count == 0) return;
  const int perLine = maxPerLine > 0 ? std::min(maxPerLine, count) : count, lines = (count - 1) / perLine + 1;
  const Vec2 step = Vec2{cellWidth, cellHeight} + spacing;
  const Vec2 last = vertical ? Vec2(lines - 1, perLine - 1) : Vec2(perLine - 1, lines - 1);
  const Vec2 first{-pivot.x * last.x * step.x, (1 - pivot.y) * last.y * step.y};
  for (int i = 0; i < count; ++i) {
    const int column = vertical ? i / perLine : i % perLine, row = vertical ? i % perLine : i / perLine;
    cells[i]->SetLocalPosition({first.x + static_cast<float>(column) * step.x,
                                first.y - static_cast<float>(row) * step.y, cells[i]->localPosition().z});
  }
}

Rect ContentOf(const Object& object) {
  std::optional<Rect> all;
  const Mat4 toLocal = object.LocalToWorld().Inverse();
  for (const Widget* widget : object.InChildren<Widget>()) {
    if (&widget->object() == &object || !widget->enabled() || IsFlat(widget->object())) continue;
    const Rect box = Around(toLocal * widget->object().LocalToWorld(), widget->Box());
    all = all ? Around(*all, box) : box;
  }
  return all.value_or(Rect{});
}

}  // namespace engine
