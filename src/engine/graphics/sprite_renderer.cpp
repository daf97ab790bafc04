#include "engine/graphics/sprite_renderer.h"

#include "engine/graphics/camera.h"
#include "engine/graphics/shapes.h"

namespace engine {

Vec2 SpriteRenderer::Size() const {
  const Vec2 own = sprite ? sprite->Size() : Vec2{};
  return {size.x > 0 ? size.x : own.x, size.y > 0 ? size.y : own.y};
}

void SpriteRenderer::Draw(DrawList& list, const Camera& camera) {
  if (!sprite || !sprite->texture || color.a <= 0) return;
  const Vec2 shown = Size(), size{flipX ? -shown.x : shown.x, shown.y};
  const Mat4& place = object().LocalToWorld();
  // An upper limit for the distance of any part of the sprite from its pivot: width plus height.
  const auto& m = place.m;
  const float radius =
      (Vec3{m[0], m[1], m[2]} * shown.x).Length() + (Vec3{m[4], m[5], m[6]} * shown.y).Length();
  if (radius == 0 || !camera.CanSee(place.Translation(), radius)) return;
  const Rect box{-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y};
  AddSprite(list, Order(camera), *sprite, material, place, box, 1 / sprite->pixelsPerUnit, color);
}

}  // namespace engine
