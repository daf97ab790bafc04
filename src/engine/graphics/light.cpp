#include "engine/graphics/light.h"

#include "engine/graphics/camera.h"
#include "engine/graphics/device.h"
#include "engine/graphics/passes.h"

namespace engine {

REGISTER(Light2D, LightMap)

namespace {

constexpr int kHalvings = 3;  // light is soft: a small map is enough

std::vector<Light2D*>& Lights() {
  static std::vector<Light2D*> lights;
  return lights;
}

std::shared_ptr<Material> MakeMaterial(const char* shader, Material::Blend blend) {
  auto material = std::make_shared<Material>();
  material->shader = shader;
  material->blend = blend;
  return material;
}

}  // namespace

void Light2D::OnEnable() { Lights().push_back(this); }
void Light2D::OnDisable() { std::erase(Lights(), this); }

void LightMap::Draw(DrawList& list, const Camera& camera) {
  static const auto kDisc = MakeMaterial("disc", Material::Blend::Add);
  static const auto kOver = MakeMaterial("sprite", Material::Blend::Multiply);
  const bool alreadyBright = ambient.r >= 1 && ambient.g >= 1 && ambient.b >= 1;
  if (!device::Running() || alreadyBright) return;

  DrawList lights;
  for (const Light2D* light : Lights()) {
    const Vec3 place = light->object().position();
    if (!camera.Sees(light->object().layer) || !camera.CanSee(place, light->radius)) continue;
    const float r = light->radius;
    const std::uint32_t color = (light->color * light->intensity).WithAlpha(1).Packed();
    lights.AddQuad({}, nullptr, kDisc,
                   {{place + Vec3{-r, -r}, {0, 0}, color},
                    {place + Vec3{r, -r}, {1, 0}, color},
                    {place + Vec3{r, r}, {1, 1}, color},
                    {place + Vec3{-r, r}, {0, 1}, color}});
  }
  const Vec2 size = camera.PixelSize();
  const auto map =
      DrawnAside(lights, camera.Projection() * camera.View(), static_cast<int>(size.x) >> kHalvings,
                 static_cast<int>(size.y) >> kHalvings, ambient.WithAlpha(1));

  const float distance = camera.near + (camera.far - camera.near) / 100;
  const auto corner = [&](float x, float y) {
    return Vertex{camera.ViewportToWorld({x, y, distance}), {x, y}};
  };
  list.AddQuad(Order(camera), map, kOver, {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)});
}

}  // namespace engine
