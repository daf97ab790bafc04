// Light that is seen in the air, and what shadows it throws.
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

std::string AirShader(int downSample);  // what VolumetricShadow draws with

// The sun shines through a room from behind, and whoever stands there, or hangs over people as shade, cuts its beams.
// On a camera; in a room, on anything, for the camera that shows the room.
class VolumetricShadow : public Component {
 public:
  Ref<Object> sun;  // shines along its forward direction, towards the viewer
  Color lightColor;
  int downSample = 2;        // halvings of the picture in which the air is measured
  float samplerScale = 1;    // pixels that it is softened by
  int rayMarchingStep = 16;  // places on each line of sight that are measured,
  float maxRayLength = 15;   // as far as this
  float volumetricLightIntenstiy = 0.05f, lightScatteringFactor = 0.5f;
  // How much darker the beams' shadows make what lies behind them, how fast, and down to what.
  float volumetricShadowIntenstiy = 0, shadowAttenuation = 0.08f, minShadow = 0.5f;
  RECORD(VolumetricShadow, sun, lightColor, downSample, samplerScale, rayMarchingStep, maxRayLength,
         volumetricLightIntenstiy, lightScatteringFactor, volumetricShadowIntenstiy, shadowAttenuation,
         minShadow)

  static std::uint8_t GetDitherColor(int place);  // of the sixteen

  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;

 private:
  Ref<Camera> cam, casters;
  std::shared_ptr<Material> mat;
};

// Haze around a lamp. Its object shows a square of one unit, which grows as far as the lamp shines.
class VolumeRayMarchingLight : public Component {
 public:
  float MieScatteringG = 0.5f;  // 0: shines alike to all sides; towards 1: only at the viewer
  RECORD(VolumeRayMarchingLight, MieScatteringG)

  Ref<Light2D> lightComponent;

  void OnEnable() override;
  void OnUpdate() override;
};

// Tells a material where the light comes from. People's shadows have such a one, and fall away from there.
class ShadowVolumeExtrusion_1 : public Component {
 public:
  Ref<Object> shadowLight;  // with a Light2D, a lamp; else a sun that shines along its forward direction
  std::shared_ptr<Material> extrusionMat;
  RECORD(ShadowVolumeExtrusion_1, shadowLight, extrusionMat)

  void OnDisable() override;
  void OnLateUpdate() override;
};

}  // namespace QV
