#include "engine/graphics/camera.h"

#include "engine/graphics/device.h"
#include "engine/graphics/passes.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shader.h"
#include "engine/graphics/texture_quality.h"

namespace engine {

std::vector<Camera*> Camera::All() {
  std::vector<Camera*> all = Enabled();
  std::ranges::stable_sort(all, {}, &Camera::depth);
  return all;
}

Camera* Camera::Main() {
  const auto main =
      std::ranges::find_if(Enabled(), [](const Camera* c) { return c->object().tag == "MainCamera"; });
  return main == Enabled().end() ? nullptr : *main;
}

// --- Places

Vec2 Camera::PixelSize() const { return target ? Vec2(target->width(), target->height()) : ScreenSize(); }

float Camera::Aspect() const {
  const Vec2 pixels = PixelSize();
  return pixels.y > 0 ? pixels.x / pixels.y : 1;
}

Mat4 Camera::View() const {  // scale does not change what a camera sees
  const Quat turn = object().rotation().Inverse();
  return Mat4::Placement(turn * -object().position(), turn, {1, 1, 1});
}

Mat4 Camera::Projection() const {
  return orthographic ? Mat4::Orthographic(size * Aspect(), size, near, far)
                      : Mat4::Perspective(fieldOfView, Aspect(), near, far);
}

Camera::Sight Camera::Look() const {
  const float aspect = Aspect();
  if (orthographic) return {View(), {size * aspect, size}, {0, 0}, {1, 1}};
  const float slope = std::tan(fieldOfView * kDegrees / 2);
  const auto reach = [](float s) { return std::sqrt(1 + s * s); };
  return {View(), {0, 0}, {slope * aspect, slope}, {reach(slope * aspect), reach(slope)}};
}

Vec3 Camera::WorldToViewport(Vec3 world) const { return ToViewport(world, Look()); }

Vec3 Camera::ToViewport(Vec3 world, const Sight& sight) {
  const Vec3 seen = sight.view.Point(world);
  const Vec2 half = sight.half + sight.slope * seen.z;
  if (half.x == 0 || half.y == 0) return {0.5f, 0.5f, seen.z};  // the camera's own position
  return {seen.x / half.x / 2 + 0.5f, seen.y / half.y / 2 + 0.5f, seen.z};
}

Vec3 Camera::ViewportToWorld(Vec3 point) const {
  const Sight sight = Look();
  const Vec2 half = sight.half + sight.slope * point.z;
  return object().position() +
         object().rotation() * Vec3{(point.x * 2 - 1) * half.x, (point.y * 2 - 1) * half.y, point.z};
}

Vec3 Camera::WorldToScreen(Vec3 world) const { return WorldToViewport(world) * Vec3(PixelSize(), 1); }

Vec3 Camera::ScreenToWorld(Vec3 screen) const {
  const Vec2 size = PixelSize();
  return ViewportToWorld({screen.x / size.x, screen.y / size.y, screen.z});
}

Vec3 Camera::ScreenToPlane(Vec2 screen, float z) const {
  const Vec3 start = ScreenToWorld({screen.x, screen.y, 0});
  const Vec3 way = ScreenToWorld({screen.x, screen.y, 1}) - start;
  return way.z == 0 ? start : start + way * ((z - start.z) / way.z);
}

void Camera::SeeLike(const Camera& other) {
  orthographic = other.orthographic;
  size = other.size;
  fieldOfView = other.fieldOfView;
  near = other.near;
  far = other.far;
}

// --- Drawing

bool Camera::CanSee(Vec3 center, float radius) const {
  const Vec3 seen = sight_.view.Point(center);
  if (seen.z + radius < near || seen.z - radius > far) return false;
  const Vec2 half = sight_.half + sight_.slope * seen.z + sight_.reach * radius;
  return std::abs(seen.x) <= half.x && std::abs(seen.y) <= half.y;
}

float Camera::DistanceTo(Vec3 world) const { return sight_.view.Point(world).z; }

Vec2 Camera::PixelOf(Vec3 world) const { return ToViewport(world, sight_).XY() * PixelSize(); }

void Camera::Collect(DrawList& list) {
  sight_ = Look();
  if (beforeDraw) beforeDraw(list);
  const auto isMarked = [this](const Renderer& renderer) {
    const Shader* shader = FindShader(renderer.material ? renderer.material->shader : "sprite");
    return shader && shader->mark == replaced;
  };
  for (Renderer* renderer : Renderer::All())
    if (Sees(renderer->object().layer) && (replaced.empty() || isMarked(*renderer)))
      renderer->Draw(list, *this);
}

void Camera::DrawNow() {
  if (!device::Running()) return;
  if (!list_) list_ = std::make_shared<DrawList>();
  list_->Clear();
  Collect(*list_);

  const auto drawInto = [this](const std::shared_ptr<Texture>& into) {
    device::DrawInto(*into, into->Area());
    if (clears) device::Clear(background);
    device::Draw(*list_, Projection() * View(), {.instead = replacement.get()});
    ApplyPasses(into, passes);
  };
  const float scale = orthographic ? resolution : std::min(resolution, TextureQuality::depthScale);
  if (target || !clears || scale >= 1) return drawInto(target ? target : ScreenPicture());
  const Vec2 size = PixelSize() * scale;
  const auto coarse =
      TemporaryTarget(static_cast<int>(std::ceil(size.x)), static_cast<int>(std::ceil(size.y)));
  drawInto(coarse);
  device::Copy(*coarse, *ScreenPicture());
}

}  // namespace engine
