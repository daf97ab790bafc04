// Lies on the ground, in the shape of whoever casts it.
#pragma once

#include "engine/graphics/sprite_renderer.h"
#include "framework/names.h"

namespace QV {

class RoleShadow : public Renderer {
 public:
  float opacity = 0.3f;
  // Where the top of somebody's shadow lies, for each unit that he is high; unless its material knows the light.
  Vec2 fall{-0.45f, -0.3f};
  RECORD(RoleShadow, opacity, fall)

  void Init(SpriteRenderer& role, int sortOrder);  // with all parts below that one
  void Draw(DrawList& list, const Camera& camera) override;

 private:
  Vec2 Fall(Vec3 feet, const Camera& camera) const;
  Ref<SpriteRenderer> roleSprite;
};

}  // namespace QV
