// Shapes that renderers and screens share.
#pragma once

#include "engine/graphics/draw_list.h"

namespace engine {

// A sprite of that size with its pivot on the origin of the place; a negative size mirrors it. Borders keep
// their size, and what lies between them is stretched.
void AddSprite(DrawList& list, const DrawOrder& order, const Sprite& sprite,
               const std::shared_ptr<Material>& material, const Mat4& place, Vec2 size, const Color& color,
               const DrawClip* clip = nullptr);

struct StripPoint {
  Vec3 position;
  float width = 0;
  Color color;
};
// A band along the points, facing the viewer. The texture runs from the first point to the last. Without a
// material the band has smooth edges.
void AddStrip(DrawList& list, const DrawOrder& order, const std::shared_ptr<Texture>& texture,
              const std::shared_ptr<Material>& material, std::span<const StripPoint> points);

}  // namespace engine
