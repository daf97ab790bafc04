#include "fx/mini_map_post_effect.h"

#include "engine/core/patch.h"
#include "engine/core/world.h"
#include "engine/graphics/material.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shader.h"

namespace QV {

REGISTER(MiniMapPostEffect)

namespace {

constexpr const char* kMask = "MiniMapMask";
constexpr const char* kIcons = "ShowOnMiniMap";

void AddShader() {
  const std::string soften = R"(uniform float reach;
    vec4 softened(vec2 along) {
      return here() * 0.4 + (texture(picture, uv + along) + texture(picture, uv - along)) * 0.3;
    }
)";
  const Shader::Step up{soften + "vec4 shade() { return softened(vec2(0, reach * pixel.y)); }"};
  const Shader::Step across{soften + "vec4 shade() { return softened(vec2(reach * pixel.x, 0)); }"};
  const Shader::Step cut{"uniform sampler2D shape; vec4 shade() { return here() * texture(shape, uv).a; }"};
  const Shader::Step icons{R"(uniform sampler2D icons;
    vec4 shade() { vec4 mark = texture(icons, uv); return here() * (1.0 - mark.a) + mark; })"};
  AddShaders({{"miniMap", {{"reach", {1.8f}}}, {cut, up, across, up, across, icons}}});
}

bool HasShape() {
  const int layer = Layer(kMask);
  return std::ranges::any_of(Renderer::All(), [&](const Renderer* r) { return r->object().layer == layer; });
}

}  // namespace

void MiniMapPostEffect::OnStart() {
  PATCHABLE(MiniMapPostEffect::OnStart);
  auto* camera = object().Get<Camera>();
  if (!camera) return;
  AddShader();
  colorCamera = LayerCamera(kMask);
  colorCamera->replacement = std::make_shared<Material>();
  colorCamera->replacement->shader = colorShader;
  mapIcoCamera = LayerCamera(kIcons);
  auto material = std::make_shared<Material>();
  material->shader = shader;
  material->SetFloat("reach", samplerScale);
  material->SetTexture("shape", colorCamera->target);
  material->SetTexture("icons", mapIcoCamera->target);
  camera->passes = {std::move(material)};
  camera->beforeDraw = [self = Ref(this)](DrawList&) {
    if (self) self->Render();
  };
}

Camera* MiniMapPostEffect::LayerCamera(const std::string& layer) {
  PATCHABLE(MiniMapPostEffect::LayerCamera, layer);
  auto* camera = NewObject("_cam", &object())->Add<Camera>();
  camera->SetEnabled(false);  // draws when it is told to
  const Camera& like = *object().Get<Camera>();
  camera->orthographic = false;
  camera->fieldOfView = like.fieldOfView;
  camera->near = like.near;
  camera->far = like.far;
  camera->background = {0, 0, 0, 0};
  camera->layers = LayerMask(layer);
  const Vec2 screen = ScreenSize();
  camera->target = Texture::Target(std::max(static_cast<int>(screen.x) >> downSample, 1),
                                   std::max(static_cast<int>(screen.y) >> downSample, 1));
  return camera;
}

void MiniMapPostEffect::Render() {
  PATCHABLE(MiniMapPostEffect::Render);
  if (!colorCamera || !mapIcoCamera) return;
  colorCamera->background = HasShape() ? Color{0, 0, 0, 0} : Color{};
  colorCamera->DrawNow();
  mapIcoCamera->DrawNow();
}

}  // namespace QV
