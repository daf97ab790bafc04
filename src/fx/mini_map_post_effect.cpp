/*
 * Helper cameras draw single layers of a room into textures just before the main camera draws, and
 * a chain of shader steps on the main camera combines them. MiniMapPostEffect cuts the picture by
 * the shape's alpha, softens it and lays the marks over it. MiniMapBaseCamera shares the way of
 * drawing the shape but adds no pass: it only fills two textures. Both hook into `beforeDraw`, so
 * the textures are ready when the camera's own drawing starts.
 */
#include "fx/mini_map_post_effect.h"

#include "engine/graphics/material.h"
#include "fx/layer_camera.h"

namespace QV {

namespace {

constexpr const char* kMaskLayer = "MiniMapMask";
constexpr const char* kIconLayer = "ShowOnMiniMap";

// Half the size is enough for a soft picture.
std::string MapShader(int iteration) {
  // The number of softenings is part of the steps, so it is part of the name too.
  const std::string name = "miniMap" + std::to_string(iteration);
  if (FindShader(name)) return name;
  auto [up, across] = Softening("0.08");  // little: doors and stairs can be told apart
  Shader::Step cut{"uniform sampler2D shape; vec4 shade() { return here() * texture(shape, uv).a; }"};
  cut.halvings = up.halvings = across.halvings = 1;
  const Shader::Step icons{R"(uniform sampler2D icons;
    vec4 shade() { vec4 mark = texture(icons, uv); return here() * (1.0 - mark.a) + mark; })"};
  engine::Shader shader{name, {}, {cut}};
  // One pair more than `iteration`: 1 gives two pairs, so six steps with the cut and the marks.
  // The marks come last and at full size, which keeps them sharp.
  for (int i = 0; i <= iteration; ++i) shader.steps.insert(shader.steps.end(), {up, across});
  shader.steps.push_back(icons);
  AddShaders({shader});
  return name;
}

Camera* NewShapeCamera(const std::string& name, Object& at, const Camera& like, const std::string& shader) {
  Camera* camera = NewLayerCamera(name, at, like, kMaskLayer);
  // Whatever lies on the mask layer is drawn with this one material, so its own look does not
  // matter.
  camera->replacement = std::make_shared<Material>(shader);
  return camera;
}

}  // namespace

void MiniMapPostEffect::OnStart() {
  auto* camera = object().Get<Camera>();
  if (!camera) return;
  colorCamera = NewShapeCamera("_cam", object(), *camera, colorShader);
  mapIcoCamera = NewLayerCamera("_cam", object(), *camera, kIconLayer);
  material_ = std::make_shared<Material>(MapShader(iteration));
  material_->SetFloat("reach", samplerScale);
  // Replaces any passes that the camera had.
  camera->passes = {material_};
  // The camera keeps this function and may outlive the component; the reference then turns false
  // and nothing is drawn.
  camera->beforeDraw = [self = Ref(this)](DrawList&) {
    if (self) self->Render();
  };
}

void MiniMapPostEffect::Render() {
  if (!colorCamera || !mapIcoCamera) return;
  const bool hasShape = IsAnythingOn(kMaskLayer);
  // Without a shape this drawing is skipped, and an old target is not used either.
  if (hasShape) DrawLayer(*colorCamera, downSample);
  DrawLayer(*mapIcoCamera, downSample);
  // Null is white: the whole room shows.
  material_->SetTexture("shape", hasShape ? colorCamera->target : nullptr);
  material_->SetTexture("icons", mapIcoCamera->target);
}

// --- The shape alone

void MiniMapBaseCamera::OnStart() {
  auto* camera = object().Get<Camera>();
  if (!camera) return;
  colorCamera = NewShapeCamera("ColorCam", object(), *camera, colorShader);
  colorCamera->object().Add<PostEffectCullMask>()->basecamera = camera;
  FitTarget(*colorCamera, downSample);
  // Both textures get their size here, once; Render does not fit them again.
  renderTexture2 = colorCamera->target;
  renderTexture = Texture::Target(renderTexture2->width(), renderTexture2->height());
  colorCamera->SetEnabled(true);  // it draws renderTexture2 by itself
  camera->beforeDraw = [self = Ref(this)](DrawList&) {
    if (self) self->Render();
  };
}

void MiniMapBaseCamera::Render() {
  if (!colorCamera) return;
  // One camera fills both textures. Its target is put back after the extra drawing, as otherwise
  // its regular drawing would land in renderTexture too.
  colorCamera->target = renderTexture;
  colorCamera->DrawNow();
  colorCamera->target = renderTexture2;
}

void PostEffectCullMask::OnStart() { SetEnabled(false); }

}  // namespace QV
