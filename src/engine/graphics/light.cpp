/*
 * Draws the visible lights straight into a small temporary picture that starts in the ambient
 * colour. Overlapping lights add up there. One quad that fills the camera's view then carries this
 * map into the caller's list, where it multiplies what is sorted before it.
 */
#include "engine/graphics/light.h"

#include "engine/graphics/camera.h"
#include "engine/graphics/device.h"
#include "engine/graphics/passes.h"
#include "engine/graphics/shapes.h"

namespace engine {

namespace {

constexpr int kHalvings = 3;  // light is soft: a small map is enough

}  // namespace

void LightMap::Draw(DrawList& list, const Camera& camera) {
  static const auto kDisc = std::make_shared<Material>("disc", Material::Blend::Add);
  static const auto kOver = std::make_shared<Material>("sprite", Material::Blend::Multiply);
  // Lights only add to the ambient colour, so with full ambient the map would darken nothing.
  const bool alreadyBright = ambient.r >= 1 && ambient.g >= 1 && ambient.b >= 1;
  if (!device::Running() || alreadyBright) return;

  DrawList lights;
  for (const Light2D* light : Light2D::Enabled()) {
    const Vec3 place = light->object().position();
    if (!camera.Sees(light->object().layer) || !camera.CanSee(place, light->radius)) continue;
    const float r = light->radius;
    AddRect(lights, {}, nullptr, kDisc, Mat4::Placement(place, {}, {1, 1, 1}), {-r, -r, 2 * r, 2 * r},
            {0, 0, 1, 1}, (light->color * light->intensity).WithAlpha(1));
  }
  const Vec2 size = camera.PixelSize();
  // A view of 1920 x 1080 pixels gets a map of 240 x 135.
  const auto map =
      DrawTemporary(lights, camera.Projection() * camera.View(), static_cast<int>(size.x) >> kHalvings,
                    static_cast<int>(size.y) >> kHalvings, ambient.WithAlpha(1));

  // Just inside the visible range: with near 1 and far 101 the quad lies at distance 2.
  const float distance = camera.near + (camera.far - camera.near) / 100;
  const auto corner = [&](float x, float y) {
    return Vertex{camera.ViewportToWorld({x, y, distance}), {x, y}};
  };
  list.AddQuad(Order(camera), map, kOver, {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)});
}

}  // namespace engine
