// Shafts of light: whatever is bright in a camera's picture shines away from the light.
#pragma once

#include "engine/core/object.h"
#include "engine/math/vector.h"
#include "framework/names.h"

namespace engine {
class Camera;
class Material;
}  // namespace engine

namespace QV {

std::string GodRayShader(int blurIteration, int downSample);  // what it draws with

// On a camera; in a room, on anything, for the camera that shows the room.
class GodRayPostEffect : public Component {
 public:
  Color colorThreshold{0.5f, 0.5f, 0.5f, 1};  // what is brighter shines
  Color lightColor;
  float lightFactor = 0.5f;
  float samplerScale = 1;  // how long the shafts are: pixels that each step is wider than the one before
  int blurIteration = 2;
  int downSample = 1;        // halvings of the picture that is blurred
  Ref<Object> lightNode;     // none: the middle of the picture
  float lightRadius = 2;     // how far from the light things shine, in pictures
  float lightPowFactor = 3;  // how fast that fades
  RECORD(GodRayPostEffect, colorThreshold, lightColor, lightFactor, samplerScale, blurIteration, downSample,
         lightNode, lightRadius, lightPowFactor)

  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;

 private:
  Ref<Camera> targetCamera;
  std::shared_ptr<Material> material_;
};

}  // namespace QV
