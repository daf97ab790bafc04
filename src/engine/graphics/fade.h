// Covers the whole screen, above the game and every screen of its own.
#pragma once

#include "engine/core/listed.h"
#include "engine/graphics/texture.h"

namespace engine {

class Fade : public Listed<Fade> {
 public:
  Color color{0, 0, 0, 0};  // alpha 1 hides everything
  RECORD(Fade, color)
};

// Draws all that are enabled, the oldest first.
void DrawFades(const Texture& picture);

}  // namespace engine
