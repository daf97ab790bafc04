// A colour over the whole picture, above the game and its UI screens.
#pragma once

#include "engine/core/listed.h"
#include "engine/graphics/texture.h"

namespace engine {

class Fade : public Listed<Fade> {
 public:
  Color color{0, 0, 0, 0};  // alpha 1 hides everything
  RECORD(Fade, color)
};

// Draws all enabled fades over `picture`, the oldest first.
void DrawFades(const Texture& picture);

}  // namespace engine
