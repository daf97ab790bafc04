/*
 * Animates the values of a full-screen effect in three phases and copies them to the screen's
 * material in Show. The routine starts anew whenever the component is enabled and stops when it is
 * disabled, leaving the values as they are. A second component puts a replacement material on its
 * camera while enabled and takes it off again afterwards.
 */
#include "fx/camera_black_white.h"

#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/material.h"

namespace QV {

namespace {
constexpr float kLastPhaseSpeed = 0.4f;
}

void CameraBlackWhite::OnEnable() { spreading.Run(this, Spread()); }

void CameraBlackWhite::OnDisable() { spreading.Stop(); }

// Counts displayed frames, so that it runs in stopped time, too.
Routine CameraBlackWhite::Spread() {
  _Blur = 50;
  // Each displayed frame counts as one fixed step, so the real duration depends on the frame rate.
  // With a time of 0 the loop is skipped and nothing is divided by it.
  for (float t = 0; t < time; t += kFixedStep) {
    thickness = Lerp(2.0f, 5.5f, t / time);
    _Radius = Lerp(-100.0f, 20.0f, t / time);
    co_await NextFrame{};
  }
  for (float t = 0; t < time; t += kFixedStep) {
    _Blur = Lerp(50.0f, 200.0f, t / time);
    co_await NextFrame{};
  }
  // Steps of 0.4 make this phase last 2.5 times as many frames as each of the others.
  for (float t = 0; t < time; t += kFixedStep * kLastPhaseSpeed) {
    _Radius = Lerp(20.0f, 166.0f, t / time);
    co_await NextFrame{};
  }
}

void CameraBlackWhite::Show(Material& screen) const {
  screen.SetFloat("_DotSize", DotSize);
  screen.SetFloat("_SmoothStart", _SmoothStart);
  screen.SetFloat("_SmoothEnd", _SmoothEnd);
  screen.SetFloat("_Thickness", thickness);
  screen.SetFloat("_Radius", _Radius);
  screen.SetFloat("_Blur", _Blur);
  screen.SetColor("_Color", _Color);
}

// --- The camera of stopped time

// Logged as errors, so that released games write them down, too.
void TimeStopCameraNeed::OnEnable() {
  auto* camera = object().Get<Camera>();
  if (!camera || ReplacementShader.empty()) return;
  camera->replacement = std::make_shared<Material>(ReplacementShader);
  camera->replaced = "CanBeReplace";
  LogError("success");
}

void TimeStopCameraNeed::OnDisable() {
  auto* camera = object().Get<Camera>();
  if (!camera) return;
  camera->replacement = nullptr;
  camera->replaced.clear();
  LogError("close");
}

}  // namespace QV
