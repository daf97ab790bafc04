#include "fx/layer_post_effects.h"

#include "engine/graphics/material.h"
#include "engine/graphics/passes.h"
#include "fx/layer_camera.h"

namespace QV {

namespace {

constexpr const char* kOutlineLayer = "Additional";
constexpr const char* kShadeLayer = "ShadowOnRole";
constexpr const char* kPeopleLayer = "Role";

// A shader that softens a silhouette, and cuts out the silhouette itself. Half the size is enough for a soft picture.
std::string SoftLight(int iteration) {
  Shader shader{"softLight" + std::to_string(iteration), {}, {}};
  for (int i = 0; i <= iteration; ++i)
    for (Shader::Step step : Softening()) {
      step.halvings = 1;
      shader.steps.push_back(std::move(step));
    }
  Shader::Step& cut = shader.steps.emplace_back();
  cut.halvings = 1;
  cut.code = "vec4 shade() { return here() * (1.0 - texture(original, uv).a); }";
  if (!FindShader(shader.name)) AddShaders({shader});
  return shader.name;
}

}  // namespace

// --- Outlines

void OutlinePostEffect::OnEnable() {
  const auto* camera = object().Get<Camera>();
  if (additionalCam || !camera) return;
  additionalCam = NewLayerCamera("additionalCam", object(), *camera, kOutlineLayer);
  additionalCam->depth = -999;
  additionalCam->replacement = std::make_shared<Material>(outlineShader);
  soften_ = std::make_shared<Material>(SoftLight(iteration));
  soften_->SetFloat("reach", samplerScale);
}

bool OutlinePostEffect::Draw() {
  if (!additionalCam || !IsAnythingOn(kOutlineLayer)) return false;
  DrawLayer(*additionalCam, downSample);
  light = Filter(additionalCam->target, *soften_);
  return true;
}

// --- Shade

void ShadowOnRolePostEffect::OnStart() {
  const auto* camera = object().Get<Camera>();
  if (!camera) return;
  shadowcam = NewLayerCamera("_cam", object(), *camera, kShadeLayer);
  rolecam = NewLayerCamera("_cam", object(), *camera, kPeopleLayer);
}

bool ShadowOnRolePostEffect::Draw() {
  if (!shadowcam || !rolecam || !IsAnythingOn(kShadeLayer)) return false;
  DrawLayer(*shadowcam, downSample);
  DrawLayer(*rolecam, downSample);
  return true;
}

}  // namespace QV
