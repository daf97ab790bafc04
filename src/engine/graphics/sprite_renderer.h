// Shows a sprite at its object's place.
#pragma once

#include "engine/graphics/renderer.h"

namespace engine {

class SpriteRenderer : public Renderer {
 public:
  std::shared_ptr<Sprite> sprite;
  Color color;
  bool flipX = false;  // mirrored about the pivot
  Vec2 size;           // 0: the sprite's own
  RECORD(SpriteRenderer, sprite, color, flipX, size)

  Vec2 Size() const;  // as shown, before the object's scale
  void Draw(DrawList& list, const Camera& camera) override;
};

}  // namespace engine
