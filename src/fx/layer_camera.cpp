#include "fx/layer_camera.h"

#include <algorithm>

#include "engine/core/world.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"

namespace QV {

Camera* CameraFor(const Object& object) {
  auto* own = object.Get<Camera>();
  return own ? own : Camera::Main();
}

Camera* NewLayerCamera(const std::string& name, Object& at, const Camera& like, const std::string& layer) {
  auto* camera = NewObject(name, &at)->Add<Camera>();
  camera->SetEnabled(false);
  camera->SeeLike(like);
  camera->background = {0, 0, 0, 0};
  camera->layers = LayerMask(layer);
  camera->depth = -100;
  return camera;
}

void FitTarget(Camera& camera, int downSample) {
  const Vec2 screen = ScreenSize();
  const int width = std::max(static_cast<int>(screen.x) >> downSample, 1);
  const int height = std::max(static_cast<int>(screen.y) >> downSample, 1);
  if (!camera.target || camera.target->width() != width || camera.target->height() != height)
    camera.target = Texture::Target(width, height);
}

void DrawLayer(Camera& camera, int downSample) {
  FitTarget(camera, downSample);
  camera.DrawNow();
}

bool IsAnythingOn(const std::string& layer) {
  const int number = Layer(layer);
  return std::ranges::any_of(Renderer::All(), [=](const Renderer* r) { return r->object().layer == number; });
}

std::array<Shader::Step, 2> Softening(const std::string& aside) {
  const std::string soften = "const float aside = " + aside + R"(; uniform float reach;
    vec4 softened(vec2 along) {
      return here() * (1.0 - 2.0 * aside) + (texture(picture, uv + along) + texture(picture, uv - along)) * aside;
    }
)";
  return {{{soften + "vec4 shade() { return softened(vec2(0, reach * pixel.y)); }"},
           {soften + "vec4 shade() { return softened(vec2(reach * pixel.x, 0)); }"}}};
}

}  // namespace QV
