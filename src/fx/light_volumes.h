// Light that is seen in the air, and the shadows that it throws.
#pragma once

#include "engine/core/object.h"
#include "engine/math/vector.h"
#include "framework/names.h"

namespace engine {
class Camera;
class Light2D;
class Material;
}  // namespace engine

namespace QV {

std::string AirShader(int downSample);  // the shader of VolumetricShadow

// Beams of a sun that shines through a room from behind. People, and the shade that falls on people, throw shadows in
// them. It works on the camera of its object; in a room, on any object, it works on the camera that shows the room.
class VolumetricShadow : public Component {
 public:
  Ref<Object> sun;  // shines along its forward direction, towards the viewer
  Color lightColor;
  int downSample = 2;        // halvings of the size at which the beams are drawn
  float samplerScale = 1;    // pixels that it is softened by
  int rayMarchingStep = 16;  // measured places on each line of sight
  float maxRayLength = 15;   // length of the part that is measured
  float volumetricLightIntenstiy = 0.05f, lightScatteringFactor = 0.5f;
  // How shadows in the beams darken what lies behind them: how much, how fast with their length, and down to what.
  float volumetricShadowIntenstiy = 0, shadowAttenuation = 0.08f, minShadow = 0.5f;
  RECORD(VolumetricShadow, sun, lightColor, downSample, samplerScale, rayMarchingStep, maxRayLength,
         volumetricLightIntenstiy, lightScatteringFactor, volumetricShadowIntenstiy, shadowAttenuation,
         minShadow)

  static std::uint8_t GetDitherColor(int place);  // `place`: 0..15

  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;

 private:
  Ref<Camera> cam, casters;
  std::shared_ptr<Material> mat;
};

// Haze around a lamp. Its object shows a square of one unit, which is scaled to the lamp's radius.
class VolumeRayMarchingLight : public Component {
 public:
  float MieScatteringG = 0.5f;  // 0: scatters light evenly; towards 1: only towards the viewer
  RECORD(VolumeRayMarchingLight, MieScatteringG)

  Ref<Light2D> lightComponent;

  void OnEnable() override;
  void OnUpdate() override;
};

// Tells a material where the light comes from. The shadows of people (RoleShadow) have such a material, and fall away
// from the light.
class ShadowVolumeExtrusion_1 : public Component {
 public:
  // A lamp when it has a Light2D; else a sun that shines along its forward direction.
  Ref<Object> shadowLight;
  std::shared_ptr<Material> extrusionMat;
  RECORD(ShadowVolumeExtrusion_1, shadowLight, extrusionMat)

  void OnDisable() override;
  void OnLateUpdate() override;
};

}  // namespace QV
