// Shapes that renderers and screens share.
#pragma once

#include "engine/graphics/draw_list.h"

namespace engine {

// Adds the rectangle `box`, transformed by `place`, with the part `uv` of the texture. A negative size mirrors it.
void AddRect(DrawList& list, const DrawOrder& order, const std::shared_ptr<Texture>& texture,
             const std::shared_ptr<Material>& material, const Mat4& place, const Rect& box,
             const Rect& uv = {0, 0, 1, 1}, const Color& color = {}, const DrawClip* clip = nullptr);

// Adds a sprite in the same way. Its borders keep their size, `pixel` units for each of their pixels, or
// shrink when the box is too small; the rest is stretched.
void AddSprite(DrawList& list, const DrawOrder& order, const Sprite& sprite,
               const std::shared_ptr<Material>& material, const Mat4& place, const Rect& box, float pixel,
               const Color& color, const DrawClip* clip = nullptr);

struct StripPoint {
  Vec3 position;
  float width = 0;
  Color color;
};
// Adds a band along the points, facing the viewer. The texture runs from the first point to the last. Without
// a material the band has smooth edges.
void AddStrip(DrawList& list, const DrawOrder& order, const std::shared_ptr<Texture>& texture,
              const std::shared_ptr<Material>& material, std::span<const StripPoint> points);

}  // namespace engine
