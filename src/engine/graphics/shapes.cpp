#include "engine/graphics/shapes.h"

#include <array>

namespace engine {

void AddRect(DrawList& list, const DrawOrder& order, const std::shared_ptr<Texture>& texture,
             const std::shared_ptr<Material>& material, const Mat4& place, const Rect& box, const Rect& uv,
             const Color& color, const DrawClip* clip) {
  const auto& m = place.m;
  const Vec3 corner = place.Point({box.x, box.y});
  const Vec3 right = Vec3{m[0], m[1], m[2]} * box.width, up = Vec3{m[4], m[5], m[6]} * box.height;
  const float u = uv.x + uv.width, v = uv.y + uv.height;
  const std::uint32_t packed = color.Packed();
  list.AddQuad(order, texture, material,
               {{corner, {uv.x, uv.y}, packed},
                {corner + right, {u, uv.y}, packed},
                {corner + right + up, {u, v}, packed},
                {corner + up, {uv.x, v}, packed}},
               clip);
}

void AddSprite(DrawList& list, const DrawOrder& order, const Sprite& sprite,
               const std::shared_ptr<Material>& material, const Mat4& place, const Rect& box, float pixel,
               const Color& color, const DrawClip* clip) {
  const Rect uv = sprite.Uv(), &area = sprite.area;
  const float wide = sprite.left + sprite.right, high = sprite.bottom + sprite.top;
  if (wide + high == 0) return AddRect(list, order, sprite.texture, material, place, box, uv, color, clip);
  const float room =
      std::min(wide > 0 ? std::abs(box.width) / wide : pixel, high > 0 ? std::abs(box.height) / high : pixel);
  // The lines that divide one axis: their places in the box and in the texture.
  struct Cut {
    float at, uv;
  };
  const auto cut = [unit = std::min(pixel, room)](float start, float length, float uvStart, float uvLength,
                                                  float first, float last, float pixels) {
    const float border = std::copysign(unit, length);
    return std::array<Cut, 4>{{{start, uvStart},
                               {start + first * border, uvStart + uvLength * first / pixels},
                               {start + length - last * border, uvStart + uvLength * (1 - last / pixels)},
                               {start + length, uvStart + uvLength}}};
  };
  const auto x = cut(box.x, box.width, uv.x, uv.width, sprite.left, sprite.right, area.width);
  const auto y = cut(box.y, box.height, uv.y, uv.height, sprite.bottom, sprite.top, area.height);
  for (int j = 0; j < 3; ++j)
    for (int i = 0; i < 3; ++i) {
      const Rect part{x[i].at, y[j].at, x[i + 1].at - x[i].at, y[j + 1].at - y[j].at};
      if (part.width == 0 || part.height == 0) continue;
      const Rect from{x[i].uv, y[j].uv, x[i + 1].uv - x[i].uv, y[j + 1].uv - y[j].uv};
      AddRect(list, order, sprite.texture, material, place, part, from, color, clip);
    }
}

void AddStrip(DrawList& list, const DrawOrder& order, const std::shared_ptr<Texture>& texture,
              const std::shared_ptr<Material>& material, std::span<const StripPoint> points) {
  static std::vector<Vertex> vertices;
  static std::vector<std::uint16_t> triangles;
  vertices.clear();
  triangles.clear();

  const std::size_t count = points.size();
  const auto way = [&](std::size_t i) {  // from that point to the next
    return i + 1 < count ? (points[i + 1].position - points[i].position).XY().Normalized() : Vec2{};
  };
  Vec2 before;
  for (std::size_t i = 0; i < count; ++i) {
    Vec2 after = way(i);
    if (after == Vec2{}) after = before;
    if (before == Vec2{}) before = after;
    // At a bend the parts meet on the bisector of the angle. At sharp bends the corner is cut short.
    const Vec2 middle = (before + after).Normalized();
    const float stretch = 1 / std::max(Dot(middle, after), 0.5f);
    const Vec3 side = Vec2{-middle.y, middle.x} * (points[i].width / 2 * stretch);
    const float along = static_cast<float>(i) / static_cast<float>(count - 1);
    const std::uint32_t color = points[i].color.Packed();
    vertices.push_back({points[i].position - side, {along, 0}, color});
    vertices.push_back({points[i].position + side, {along, 1}, color});
    before = after;
    if (i == 0) continue;
    for (const int corner : {-2, 0, 1, -2, 1, -1})
      triangles.push_back(static_cast<std::uint16_t>(static_cast<int>(i) * 2 + corner));
  }
  list.Add(order, texture, material ? material : Material::Plain("strip"), vertices, triangles);
}

}  // namespace engine
