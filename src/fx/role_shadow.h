// The shadow of a role: lies on the ground, in the shape of the role.
#pragma once

#include "engine/graphics/sprite_renderer.h"
#include "framework/names.h"

namespace QV {

class RoleShadow : public Renderer {
 public:
  float opacity = 0.3f;
  // Where the top of the shadow lies, for each unit of the role's height. Not used when the material knows the light
  // (ShadowVolumeExtrusion_1).
  Vec2 fall{-0.45f, -0.3f};
  RECORD(RoleShadow, opacity, fall)

  void Init(SpriteRenderer& role, int sortOrder);  // all sprites below `role` throw it together
  void Draw(DrawList& list, const Camera& camera) override;

 private:
  Vec2 Fall(Vec3 feet, const Camera& camera) const;
  Ref<SpriteRenderer> roleSprite;
};

}  // namespace QV
