#include "fx/virtual_camera.h"

#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "fx/impulse_source.h"

namespace QV {

static const engine::CanBeEmpty optionalTarget(VirtualCamera::description(), {"follow"});

namespace {
constexpr float kShakeSize = 0.15f, kShakeSeconds = 0.35f, kShakesPerSecond = 9;
}

void VirtualCamera::OnEnable() {
  shaking_ = ImpulseSource::Raised()->Add([this](Vec3, Vec3 velocity) {
    shake_ = velocity * kShakeSize;
    since_ = 0;
  });
}

void VirtualCamera::OnDisable() { shaking_.Remove(); }

void VirtualCamera::OnLateUpdate() {
  if (follow) {
    Vec3 wanted = follow->position() - Vec3{0, 0, cameraDistance};
    if (limit) wanted = limit(wanted);
    object().SetPosition(Lerp(object().position(), wanted, smoothness * FrameTime()));
  }
  since_ += FrameTime();
  const float left = std::max(1 - since_ / kShakeSeconds, 0.0f);
  const Vec3 thrown = shake_ * (left * std::cos(since_ * kShakesPerSecond * 2 * kPi));
  if (camera) camera->SetPosition(object().position() + thrown);
}

}  // namespace QV
