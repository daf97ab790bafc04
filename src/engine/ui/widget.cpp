/*
 * Draws widgets into a draw list. Widget::Draw takes alpha, clip area and order from the panels,
 * skips what cannot be seen, and gives Paint a Canvas that places shapes given in the widget's own
 * space. The Canvas refers to the order and material it was given, so Paint must not keep it.
 */
#include "engine/ui/widget.h"

#include "engine/graphics/camera.h"
#include "engine/graphics/shapes.h"

namespace engine {

Canvas::Canvas(DrawList& list, const Camera& camera, const Object& object, const DrawOrder& order,
               const DrawClip* clip, const std::shared_ptr<Material>& material, float alpha)
    : list_(list),
      place_(object.LocalToWorld()),
      order_(order),
      clip_(clip),
      material_(material),
      alpha_(alpha) {
  // Projecting the origin and the point one unit above it gives both the scale in pixels and the
  // direction of up on the screen.
  const auto pixel = [&](Vec2 local) { return camera.PixelOf(place_.Point(local)); };
  origin_ = pixel({});
  const Vec2 up = pixel({0, 1}) - origin_;
  pixels_ = up.Length();
  // Requires a length above 0, so Snap never divides by 0.
  upright_ = up.y > 0 && std::abs(up.x) < 0.0001f * up.y;
}

void Canvas::Quad(const std::shared_ptr<Texture>& texture, const Rect& box, const Rect& uv,
                  const Color& color) const {
  AddRect(list_, order_, texture, material_, place_, box, uv, color.WithAlpha(color.a * alpha_), clip_);
}

void Canvas::Stretch(const Sprite& sprite, const Rect& box, float pixel, const Color& color) const {
  AddSprite(list_, order_, sprite, material_, place_, box, pixel, color.WithAlpha(color.a * alpha_), clip_);
}

void Canvas::Triangles(const std::shared_ptr<Texture>& texture, std::vector<Vertex> vertices,
                       std::span<const std::uint16_t> triangles) const {
  for (Vertex& v : vertices) {
    v.position = place_.Point(v.position);
    // The upper byte of a packed colour is its alpha: 200 at alpha 0.5 becomes 100. The other
    // bytes stay.
    const auto alpha = static_cast<std::uint32_t>(std::lround(static_cast<float>(v.color >> 24) * alpha_));
    v.color = (v.color & 0xFFFFFF) | alpha << 24;
  }
  list_.Add(order_, texture, material_, vertices, triangles, clip_);
}

Vec2 Canvas::Snap(Vec2 local) const {
  if (!upright_) return local;
  const auto nearest = [&](float at, float origin) {
    // Rounds on the screen, not in local units. With the origin at pixel 10.3 and 2 pixels a unit,
    // 1 lies at 12.3, goes to 12 and returns as 0.85.
    return (std::nearbyint(origin + at * pixels_) - origin) / pixels_;
  };
  return {nearest(local.x, origin_.x), nearest(local.y, origin_.y)};
}

Rect Widget::Box() const {
  const Vec2 size = Size();
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

void Widget::Draw(DrawList& list, const Camera& camera) {
  const PanelView view(object());
  if (view.alpha * color.a <= 0 || IsFlat(object())) return;
  // Skips only a box wholly outside the area; one that crosses the edge is painted with the clip.
  if (view.clip) {
    const Rect box = Around(object().LocalToWorld(), Box()), area = view.clip->area;
    if (box.x > area.x + area.width || box.x + box.width < area.x || box.y > area.y + area.height ||
        box.y + box.height < area.y)
      return;
  }
  const DrawOrder order = view.Order(depth, Serial());
  Paint({list, camera, object(), order, view.clip ? &*view.clip : nullptr, material, view.alpha});
}

bool IsFlat(const Object& object) {
  const float* m = object.LocalToWorld().m;
  // The determinant of the x and y axes is 0 when either has collapsed. Mirroring makes it
  // negative, hence the absolute value.
  return std::abs(m[0] * m[5] - m[1] * m[4]) < 1e-12f;
}

}  // namespace engine
