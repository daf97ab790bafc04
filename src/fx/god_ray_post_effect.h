// Shafts of light: the bright parts of a camera's picture shine on, away from the light.
#pragma once

#include "engine/core/object.h"
#include "engine/math/vector.h"
#include "framework/names.h"

namespace engine {
class Camera;
class Material;
}  // namespace engine

namespace QV {

std::string GodRayShader(int blurIteration, int downSample);  // the shader of GodRayPostEffect

// Works on the camera of its object; in a room, on any object, it works on the camera that shows the room.
class GodRayPostEffect : public Component {
 public:
  Color colorThreshold{0.5f, 0.5f, 0.5f, 1};  // only brighter colours shine
  Color lightColor;
  float lightFactor = 0.5f;
  float samplerScale = 1;  // length of the shafts: pixels by which each step is wider than the last
  int blurIteration = 2;
  int downSample = 1;        // halvings of the picture that is blurred
  Ref<Object> lightNode;     // null: the middle of the picture
  float lightRadius = 2;     // how far from the light things shine; 1 is the size of the picture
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
