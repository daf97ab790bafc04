/*
 * Relates the layout space, the camera's view and pixels. The visible size follows from the
 * camera's aspect, and the camera is fitted to it on enabling and in every update. Position
 * conversions go through the camera and give zeros without one.
 */
#include "engine/ui/screen_root.h"

#include "engine/graphics/camera.h"
#include "engine/ui/pointer.h"

namespace engine {

ScreenRoot* ScreenRoot::Get() { return Enabled().empty() ? nullptr : Enabled().front(); }

void ScreenRoot::OnCreate() { pointers::Start(); }
void ScreenRoot::OnEnable() {
  Listed::OnEnable();
  FitCamera();
}

Vec2 ScreenRoot::Visible() const {
  const float aspect = camera ? camera->Aspect() : layout.x / layout.y;
  // At most one side grows: with the default layout, aspect 4/3 gives 1920 × 1440 and aspect 2
  // gives 2160 × 1080.
  return {std::max(layout.x, layout.y * aspect), std::max(layout.y, layout.x / aspect)};
}

Rect ScreenRoot::Area() const {
  const Vec2 size = Visible();
  return {-size.x / 2, -size.y / 2, size.x, size.y};
}

float ScreenRoot::UnitsPerPixel() const { return camera ? Visible().y / camera->PixelSize().y : 1; }

void ScreenRoot::FitCamera() const {
  if (camera) camera->size = Visible().y / 2 * object().scale().y;
}

Vec3 ScreenRoot::FromPixel(Vec2 pixel) const {
  return camera ? camera->ScreenToPlane(pixel, object().position().z) : Vec3{};
}
Vec2 ScreenRoot::ToPixel(Vec3 world) const { return camera ? camera->WorldToScreen(world).XY() : Vec2{}; }
Vec3 ScreenRoot::FromWorld(const Camera& seenBy, Vec3 world) const {
  return FromPixel(seenBy.WorldToScreen(world).XY());
}

}  // namespace engine
