/*
 * Draws widgets as textured quads, stretched sprites with borders, triangle fans or ready-made
 * meshes. A sprite widget first looks up what to show, then shortens its box by the fill. Without
 * borders the texture area is cut by the same share, so the picture is cropped and not squeezed.
 * Partial turning fills build a fan about the centre instead.
 */
#include "engine/ui/picture.h"

#include "engine/core/world.h"

namespace engine {

namespace {

// Left and Down keep the right and top edges in place, so the origin moves: a width of 200 filled
// 0.25 to the Left becomes 50, starting at x + 150. Turning kinds come back whole.
Rect Part(Rect whole, Fill kind, float fill) {
  const Vec2 rest{whole.width * (1 - fill), whole.height * (1 - fill)};
  if (kind == Fill::Right || kind == Fill::Left) whole.width -= rest.x;
  if (kind == Fill::Up || kind == Fill::Down) whole.height -= rest.y;
  if (kind == Fill::Left) whole.x += rest.x;
  if (kind == Fill::Down) whole.y += rest.y;
  return whole;
}

float Units(const Sprite& sprite) { return 100 / sprite.pixelsPerUnit; }  // layout units per pixel

void PaintTurned(const Canvas& canvas, const std::shared_ptr<Texture>& texture, const Rect& box,
                 const Rect& uv, bool clockwise, float fill, const Color& color) {
  std::vector<Vertex> fan;
  const auto add = [&](Vec2 at) {  // -1..1 from the middle
    // The same part places the point and its texture coordinates, so a counterclockwise fan turns
    // the other way without mirroring the picture.
    const Vec2 part{(clockwise ? at.x : -at.x) / 2 + 0.5f, at.y / 2 + 0.5f};
    fan.push_back({Vec2{box.x, box.y} + part * Vec2{box.width, box.height},
                   Vec2{uv.x, uv.y} + part * Vec2{uv.width, uv.height}, color.Packed()});
  };
  const float end = 360 * fill;
  const auto addAtAngle = [&](float degrees) {
    const Vec2 way{std::sin(degrees * kDegrees), std::cos(degrees * kDegrees)};
    // Dividing by the larger component pushes the direction out to the square's edge: 45 degrees
    // lands on the corner (1, 1).
    add(way / std::max(std::abs(way.x), std::abs(way.y)));
  };
  add({});
  addAtAngle(0);
  // Corners passed on the way must be points too, or the fan would cut them off. Half filled, the
  // points are at 0, 45, 135 and 180 degrees.
  for (float corner = 45; corner < end; corner += 90) addAtAngle(corner);
  addAtAngle(end);
  std::vector<std::uint16_t> triangles;
  for (std::uint16_t i = 2; i < fan.size(); ++i)
    triangles.insert(triangles.end(), {0, static_cast<std::uint16_t>(i - 1), i});
  canvas.Triangles(texture, std::move(fan), triangles);
}

}  // namespace

// --- Sprites

const Sprite* SpriteWidget::Shown() const {
  if (spriteName.empty()) return sprite.get();
  const auto found = atlas ? atlas->Find(spriteName) : nullptr;
  if (!found) LogOnce("There is no sprite \"" + spriteName + "\" for " + object().name + ".");
  return found.get();
}

void SpriteWidget::SetNaturalSize() {
  if (const Sprite* shown = Shown())
    SetSize(shown->area.width * Units(*shown), shown->area.height * Units(*shown));
}

void SpriteWidget::Paint(const Canvas& canvas) {
  const Sprite* shown = Shown();
  const float part = std::clamp(fill, 0.0f, 1.0f);
  // A name that isn't found draws nothing, while no name and no sprite draws a plain rectangle.
  if (part <= 0 || (!shown && !spriteName.empty())) return;
  const auto& texture = shown ? shown->texture : nullptr;
  const Rect uv = shown ? shown->Uv() : Rect{0, 0, 1, 1};
  if (part < 1 && fillKind >= Fill::Clockwise)
    PaintTurned(canvas, texture, Box(), uv, fillKind == Fill::Clockwise, part, color);
  else if (shown && shown->left + shown->right + shown->bottom + shown->top > 0)
    canvas.Stretch(*shown, Part(Box(), fillKind, part), Units(*shown), color);
  else
    canvas.Quad(texture, Part(Box(), fillKind, part), Part(uv, fillKind, part), color);
}

// --- Textures and meshes

void TextureWidget::SetNaturalSize() {
  if (texture) SetSize(static_cast<float>(texture->width()), static_cast<float>(texture->height()));
}

void TextureWidget::Paint(const Canvas& canvas) {
  if (texture) canvas.Quad(texture, Box(), uv, color);
}

void MeshWidget::Paint(const Canvas& canvas) { canvas.Triangles(texture, vertices, triangles); }

}  // namespace engine
