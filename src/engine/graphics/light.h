// Light in a picture: everything that a LightMap lies over is as bright as the lights and the ambient colour
// make it; what is drawn later keeps its own colours.
#pragma once

#include "engine/core/listed.h"
#include "engine/graphics/renderer.h"

namespace engine {

class Light2D : public Listed<Light2D> {
 public:
  float radius = 3;
  Color color;
  float intensity = 1;  // 1 in the middle shows things in their full colours
  RECORD(Light2D, radius, color, intensity)
};

// Its sorting layer and order say how far the light reaches.
class LightMap : public Renderer {
 public:
  Color ambient{0.5f, 0.5f, 0.5f, 1};
  RECORD(LightMap, ambient)

  void Draw(DrawList& list, const Camera& camera) override;
};

}  // namespace engine
