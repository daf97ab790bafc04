#include "fx/mini_map_post_effect.h"

#include "engine/core/patch.h"
#include "engine/graphics/material.h"
#include "fx/layer_camera.h"

namespace QV {

REGISTER(MiniMapPostEffect)

namespace {

constexpr const char* kMask = "MiniMapMask";
constexpr const char* kIcons = "ShowOnMiniMap";

// What is softened need not be large.
void AddShader() {
  auto [up, across] = Softening();
  Shader::Step cut{"uniform sampler2D shape; vec4 shade() { return here() * texture(shape, uv).a; }"};
  cut.halvings = up.halvings = across.halvings = 1;
  const Shader::Step icons{R"(uniform sampler2D icons;
    vec4 shade() { vec4 mark = texture(icons, uv); return here() * (1.0 - mark.a) + mark; })"};
  AddShaders({{"miniMap", {{"reach", {1.8f}}}, {cut, up, across, up, across, icons}}});
}

}  // namespace

void MiniMapPostEffect::OnStart() {
  PATCHABLE(MiniMapPostEffect::OnStart);
  auto* camera = object().Get<Camera>();
  if (!camera) return;
  AddShader();
  colorCamera = NewLayerCamera("_cam", object(), *camera, kMask);
  colorCamera->replacement = std::make_shared<Material>();
  colorCamera->replacement->shader = colorShader;
  mapIcoCamera = NewLayerCamera("_cam", object(), *camera, kIcons);
  material_ = std::make_shared<Material>();
  material_->shader = shader;
  material_->SetFloat("reach", samplerScale);
  camera->passes = {material_};
  camera->beforeDraw = [self = Ref(this)](DrawList&) {
    if (self) self->Render();
  };
}

void MiniMapPostEffect::Render() {
  PATCHABLE(MiniMapPostEffect::Render);
  if (!colorCamera || !mapIcoCamera) return;
  colorCamera->background = IsAnythingOn(kMask) ? Color{0, 0, 0, 0} : Color{};
  DrawLayer(*colorCamera, downSample);
  DrawLayer(*mapIcoCamera, downSample);
  material_->SetTexture("shape", colorCamera->target);
  material_->SetTexture("icons", mapIcoCamera->target);
}

}  // namespace QV
