// 2D lighting. A LightMap multiplies everything drawn before it by the light that reaches it: the ambient
// colour plus all lights. What is drawn later keeps its own colours.
#pragma once

#include "engine/core/listed.h"
#include "engine/graphics/renderer.h"

namespace engine {

class Light2D : public Listed<Light2D> {
 public:
  float radius = 3;
  Color color;
  float intensity = 1;  // 1 shows things at the centre in their full colours
  RECORD(Light2D, radius, color, intensity)
};

// Lights everything that is drawn before it; sortingLayer and sortingOrder set the limit.
class LightMap : public Renderer {
 public:
  Color ambient{0.5f, 0.5f, 0.5f, 1};
  RECORD(LightMap, ambient)

  void Draw(DrawList& list, const Camera& camera) override;
};

}  // namespace engine
