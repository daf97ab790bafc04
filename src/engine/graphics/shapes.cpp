#include "engine/graphics/shapes.h"

#include <array>

namespace engine {
namespace {

// The four lines that cut one side of a stretched sprite: where they are in it and in the texture.
struct Cuts {
  std::array<float, 4> place, uv;
};

Cuts Cut(float size, float pivot, float uv, float uvSize, float pixels, float first, float last,
         float pixelsPerUnit) {
  const float length = std::abs(size), borders = (first + last) / pixelsPerUnit;
  const float shrink = borders > length ? length / borders : 1;  // too small for its borders
  const float a = first / pixelsPerUnit * shrink, b = last / pixelsPerUnit * shrink;
  Cuts cuts{{0, a, length - b, length},
            {uv, uv + uvSize * first / pixels, uv + uvSize * (1 - last / pixels), uv + uvSize}};
  for (float& p : cuts.place) p = std::copysign(1.0f, size) * (p - pivot * length);
  return cuts;
}

}  // namespace

void AddSprite(DrawList& list, const DrawOrder& order, const Sprite& sprite,
               const std::shared_ptr<Material>& material, const Mat4& place, Vec2 size, const Color& color,
               const DrawClip* clip) {
  const std::uint32_t packed = color.Packed();
  const Rect uv = sprite.Uv();
  const bool plain = sprite.left == 0 && sprite.right == 0 && sprite.bottom == 0 && sprite.top == 0;
  if (plain) {
    const Vec3 corner = place.Point({-sprite.pivot.x * size.x, -sprite.pivot.y * size.y});
    const auto& m = place.m;
    const Vec3 right = Vec3{m[0], m[1], m[2]} * size.x, up = Vec3{m[4], m[5], m[6]} * size.y;
    const float u = uv.x + uv.width, v = uv.y + uv.height;
    return list.AddQuad(order, sprite.texture, material,
                        {{corner, {uv.x, uv.y}, packed},
                         {corner + right, {u, uv.y}, packed},
                         {corner + right + up, {u, v}, packed},
                         {corner + up, {uv.x, v}, packed}},
                        clip);
  }

  const Cuts x = Cut(size.x, sprite.pivot.x, uv.x, uv.width, sprite.area.width, sprite.left, sprite.right,
                     sprite.pixelsPerUnit);
  const Cuts y = Cut(size.y, sprite.pivot.y, uv.y, uv.height, sprite.area.height, sprite.bottom, sprite.top,
                     sprite.pixelsPerUnit);
  std::array<Vertex, 16> vertices;
  std::array<std::uint16_t, 54> triangles;
  auto corner = triangles.begin();
  for (int row = 0; row < 4; ++row)
    for (int column = 0; column < 4; ++column) {
      const int i = row * 4 + column;
      vertices[i] = {place.Point({x.place[column], y.place[row]}), {x.uv[column], y.uv[row]}, packed};
      if (row == 3 || column == 3) continue;
      for (const int next : {0, 1, 5, 0, 5, 4}) *corner++ = static_cast<std::uint16_t>(i + next);
    }
  list.Add(order, sprite.texture, material, vertices, triangles, clip);
}

void AddStrip(DrawList& list, const DrawOrder& order, const std::shared_ptr<Texture>& texture,
              const std::shared_ptr<Material>& material, std::span<const StripPoint> points) {
  static const auto kSmooth = [] {
    auto smooth = std::make_shared<Material>();
    smooth->shader = "strip";
    return smooth;
  }();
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
    // At a bend the band is cut along the middle of the angle, a sharp one not too far out.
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
  list.Add(order, texture, material ? material : kSmooth, vertices, triangles);
}

}  // namespace engine
