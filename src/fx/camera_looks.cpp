// What lies over the picture of the scene's camera: the room's look, effects of event scripts, stopped time, and the blur
// behind screens.
#include <cmath>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/material.h"
#include "framework/helper/qv_helper.h"
#include "fx/scene_camera_mgr.h"
#include "fx/screen_effects.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kDotSpeed = 3;  // heights of the screen a second
constexpr float kFilmGamma = 0.85f;
constexpr float kBars = 0.1f, kBarSpeed = 0.2f;  // of the screen's height, and that a second

// The movie blur's strength: 0 to 1000, changed by a hundred at a time
constexpr float kBlurMost = 1000, kBlurStep = 100, kBlurInterval = 0.1f, kBlurRadius = 0.06f;

// How large the dots of stopped time are in that room.
float DotSize(int map) {
  const SceneProxy* scene = SceneProxy::Get();
  if (QVHelper::IsHongShanLin(map)) return 0;
  if (QVHelper::IsTownIndoor(map) || QVHelper::IsLuShanHu(map)) return map == 133 ? 0.3f : 0.1f;
  const bool night = scene && scene->CurrentTimePeriod() == ETimePeriod::夜晚;
  return night && QVHelper::IsTownOutdoor(map) ? 0 : 0.25f;
}

std::shared_ptr<Material> Made(const char* shader) {
  auto material = std::make_shared<Material>();
  material->shader = shader;
  return material;
}

}  // namespace

void SceneCameraMgr::Arrange() {
  PATCHABLE(SceneCameraMgr::Arrange);
  if (!mainCamera) return;
  auto& passes = mainCamera->passes;
  passes.clear();
  for (const auto& pass : {comic, look})
    if (pass) passes.push_back(pass);
  for (const auto& [effect, pass] : effectCompDic) passes.push_back(pass);
  if (blurMovie) passes.push_back(blurMovie);
}

// --- The room

Material& SceneCameraMgr::Look() {
  PATCHABLE(SceneCameraMgr::Look);
  if (!look) {
    AddRoomLook();
    look = Made("look");
    Arrange();
  }
  return *look;
}

void SceneCameraMgr::OpenScreenCircle(float size, float smooth) {
  PATCHABLE(SceneCameraMgr::OpenScreenCircle, size, smooth);
  Look().SetFloat("size", size);
  Look().SetFloat("smoothness", smooth);
}

void SceneCameraMgr::CloseScreenCircle() {
  PATCHABLE(SceneCameraMgr::CloseScreenCircle);
  if (look) OpenScreenCircle(2, 1);  // beyond the corners
}

void SceneCameraMgr::OpenSaturation(float brightness, float saturation, float contrast) {
  PATCHABLE(SceneCameraMgr::OpenSaturation, brightness, saturation, contrast);
  Look().SetFloat("brightness", brightness);
  Look().SetFloat("saturation", saturation);
  Look().SetFloat("contrast", contrast);
}

void SceneCameraMgr::CloseSaturation() {
  PATCHABLE(SceneCameraMgr::CloseSaturation);
  if (look) OpenSaturation(1, 1, 1);
}

void SceneCameraMgr::OpenFilmColor() {
  PATCHABLE(SceneCameraMgr::OpenFilmColor);
  Look().SetFloat("gamma", kFilmGamma);
}

void SceneCameraMgr::CloseFilmColor() {
  PATCHABLE(SceneCameraMgr::CloseFilmColor);
  if (look) look->SetFloat("gamma", 1);
}

void SceneCameraMgr::CloseMapEffect() {
  PATCHABLE(SceneCameraMgr::CloseMapEffect);
  CloseScreenCircle();
  CloseFilmColor();
  CloseSaturation();
  CloseShadow();
  if (!look || bars > 0 || barsTarget > 0) return;
  look = nullptr;
  Arrange();
}

// --- Bars

void SceneCameraMgr::FlatView() {
  PATCHABLE(SceneCameraMgr::FlatView);
  barsTarget = kBars;
}

void SceneCameraMgr::UnFlatView() {
  PATCHABLE(SceneCameraMgr::UnFlatView);
  barsTarget = 0;
}

void SceneCameraMgr::MoveBars() {
  PATCHABLE(SceneCameraMgr::MoveBars);
  if (bars == barsTarget) return;
  bars = MoveToward(bars, barsTarget, kBarSpeed * kFixedStep);
  Look().SetFloat("bars", bars);
}

// --- Event scripts

void SceneCameraMgr::OpenEffect(const std::shared_ptr<CameraOperation>& operation) {
  PATCHABLE(SceneCameraMgr::OpenEffect, operation);
  const ECameraEffect effect = operation->cameraEffect;
  if (!effectCompDic.contains(effect)) {
    const auto made = MakeScreenEffect(effect);
    if (!made) return LogOnce("没有镜头特效：" + nameOf(effect));
    if (effect == ECameraEffect::Atmosphere_rain) {
      made->SetFloat("intensity", operation->rainIntensity);
      made->SetFloat("speed", operation->rainSpeed);
    }
    effectCompDic[effect] = made;
    Arrange();
  }
  if (effect != ECameraEffect::Blur_movie) return;
  blurNext = std::clamp(operation->fadeLeft, 0.0f, kBlurMost);
  blurTo = std::clamp(operation->fadeRight, 0.0f, kBlurMost);
  blurTime = kBlurInterval;
}

void SceneCameraMgr::CloseEffect(const std::shared_ptr<CameraOperation>& operation) {
  PATCHABLE(SceneCameraMgr::CloseEffect, operation);
  if (effectCompDic.erase(operation->cameraEffect) == 0) return;
  if (operation->cameraEffect == ECameraEffect::Blur_movie) blurNext.reset();
  Arrange();
}

// It never passes its last strength.
void SceneCameraMgr::FadeBlur() {
  PATCHABLE(SceneCameraMgr::FadeBlur);
  if (!blurNext || (blurTime += kFixedStep) < kBlurInterval) return;
  blurTime = 0;
  effectCompDic.at(ECameraEffect::Blur_movie)->SetFloat("radius", *blurNext / kBlurMost * kBlurRadius);
  if (std::abs(blurTo - *blurNext) < kBlurStep)
    blurNext.reset();
  else
    *blurNext += blurTo > *blurNext ? kBlurStep : -kBlurStep;
}

// --- Behind a screen

void SceneCameraMgr::OpenBlur() {
  PATCHABLE(SceneCameraMgr::OpenBlur);
  blurMovie = Made("blur");
  Arrange();
}

void SceneCameraMgr::CloseBlur() {
  PATCHABLE(SceneCameraMgr::CloseBlur);
  blurMovie = nullptr;
  Arrange();
}

// --- Stopped time

void SceneCameraMgr::OpenTimeStop() {
  PATCHABLE(SceneCameraMgr::OpenTimeStop);
  comic = Made("comic");
  comic->SetFloat("dots", DotSize(static_cast<int>(MapMgr::nowMapId)));
  Arrange();
}

void SceneCameraMgr::CloseTimeStop() {
  PATCHABLE(SceneCameraMgr::CloseTimeStop);
  comic = nullptr;
  Arrange();
}

void SceneCameraMgr::SpreadDots() {
  PATCHABLE(SceneCameraMgr::SpreadDots);
  if (comic) comic->SetFloat("radius", comic->Float("radius") + kDotSpeed * World::Get().FrameTime());
}

// --- Left to do

void SceneCameraMgr::OpenShadow() {
  PATCHABLE(SceneCameraMgr::OpenShadow);
  NotBuilt("SceneCameraMgr::OpenShadow");
}

void SceneCameraMgr::CloseShadow() { PATCHABLE(SceneCameraMgr::CloseShadow); }

}  // namespace QV
