// SceneCameraMgr: the effects over the picture of the scene: the room's look, those of event scripts, stopped time,
// and the blur behind screens.
#include <cmath>

#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/helper/qv_helper.h"
#include "fx/camera_black_white.h"
#include "fx/layer_post_effects.h"
#include "fx/scene_camera_mgr.h"
#include "fx/screen_effects.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

using namespace screen_part;

namespace {

constexpr float kFilmGamma = 0.45f;
// Share of the screen's height, and the same per second.
constexpr float kBarHeight = 0.11f, kBarSpeed = 0.2f;

// How far pictures are blurred: shares of the height
constexpr float kScreenBlurRadius = 0.02f, kScriptBlurRadius = 0.015f;
// The movie blur's strength: 0 to 1000, changed by a hundred at a time
constexpr float kMaxBlur = 1000, kBlurStep = 100, kBlurStepSeconds = 0.1f, kMaxBlurRadius = 0.06f;

// The size of the dots of stopped time in that room; 0: no dots.
float DotSize(EGameMap map) {
  if (SceneProxy::IsNight() && QVHelper::IsTownOutdoor(map)) return 0;
  if (QVHelper::IsTownIndoor(map) || QVHelper::IsLuShanHu(map))
    return map == EGameMap::工坊二楼 ? 0.3f : 0.1f;
  return QVHelper::IsHongShanLin(map) ? 0 : 0.25f;
}

}  // namespace

// --- All of it

void SceneCameraMgr::BindLooks() {
  comic = invertCameraTrans ? invertCameraTrans->Get<CameraBlackWhite>() : nullptr;
  if (roleCamera) shadowOnRolePostEffect = roleCamera->object().Get<ShadowOnRolePostEffect>();
  if (!mainCamera) return;
  outlinePostEffect = mainCamera->object().Get<OutlinePostEffect>();
  mainCamera->beforeDraw = [this](DrawList&) { Arrange(); };
}

void SceneCameraMgr::Show(const std::string& part, bool on) {
  if (on)
    parts.insert(part);
  else
    parts.erase(part);
}

// Called just before the camera draws: all effects become one pass, and a blur becomes a second one.
void SceneCameraMgr::Arrange() {
  Show(kComic, comic && comic->Active());
  if (parts.contains(kComic)) {
    comic->Show(*screen);
    const VodEziz* partner = PlayerService::Instance()->VodEziz.get();
    if (partner) screen->SetVector("source", mainCamera->WorldToViewport(partner->GetTipPos()));
  }

  Show(kOutline, outlinePostEffect && outlinePostEffect->Active() && outlinePostEffect->Draw());
  if (parts.contains(kOutline)) screen->SetTexture("glow", outlinePostEffect->light);

  Show(kShade, shadowOnRolePostEffect && shadowOnRolePostEffect->Active() && shadowOnRolePostEffect->Draw());
  if (parts.contains(kShade)) {
    screen->SetTexture("shades", shadowOnRolePostEffect->shadowcam->target);
    screen->SetTexture("people", shadowOnRolePostEffect->rolecam->target);
  }

  float radius = blurMovie ? kScreenBlurRadius : 0;
  if (effectCompDic.contains(ECameraEffect::Blur_blurry)) radius = std::max(radius, kScriptBlurRadius);
  if (effectCompDic.contains(ECameraEffect::Blur_movie)) radius = std::max(radius, movieBlur);
  blur->SetFloat("radius", radius);
  mainCamera->resolution = radius > 0 ? 0.5f : 1;

  std::set<std::string> shown = parts;
  if (!parts.empty() || edges.a > 0) shown.insert(kEdges);
  screen->SetColor("edges", edges);

  auto& passes = mainCamera->passes;  // a room may have its own
  std::erase(passes, screen);
  std::erase(passes, blur);
  if (!shown.empty()) {
    screen->shader = ScreenShader(shown);
    passes.insert(passes.begin(), screen);
  }
  if (radius > 0) passes.push_back(blur);
}

// --- The room

void SceneCameraMgr::OpenScreenCircle(float size, float smooth) {
  screen->SetFloat("size", size);
  screen->SetFloat("smoothness", smooth);
  Show(kCorners, true);
}

void SceneCameraMgr::CloseScreenCircle() { Show(kCorners, false); }

void SceneCameraMgr::OpenSaturation(float brightness, float saturation, float contrast) {
  screen->SetFloat("brightness", brightness);
  screen->SetFloat("saturation", saturation);
  screen->SetFloat("contrast", contrast);
  Show(kColors, true);
}

void SceneCameraMgr::CloseSaturation() { Show(kColors, false); }

void SceneCameraMgr::OpenFilmColor() {
  screen->SetFloat("gamma", kFilmGamma);
  Show(kFilm, true);
}

void SceneCameraMgr::CloseFilmColor() { Show(kFilm, false); }

void SceneCameraMgr::OpenShadow() {
  if (shadowOnRolePostEffect) shadowOnRolePostEffect->SetEnabled(true);
}

void SceneCameraMgr::CloseShadow() {
  if (shadowOnRolePostEffect) shadowOnRolePostEffect->SetEnabled(false);
}

void SceneCameraMgr::CloseMapEffect() {
  CloseScreenCircle();
  CloseFilmColor();
  CloseSaturation();
  CloseShadow();
}

// --- Bars

void SceneCameraMgr::FlatView() { barsTarget = kBarHeight; }

void SceneCameraMgr::UnFlatView() { barsTarget = 0; }

void SceneCameraMgr::MoveBars() {
  if (bars == barsTarget) return;
  bars = MoveToward(bars, barsTarget, kBarSpeed * kFixedStep);
  screen->SetFloat("bars", bars);
  Show(kBars, bars > 0);
}

// --- Event scripts

void SceneCameraMgr::OpenEffect(const std::shared_ptr<CameraOperation>& operation) {
  currentOperationList.push_back(operation);
  const ECameraEffect effect = operation->cameraEffect;
  const bool blurs = effect == ECameraEffect::Blur_movie || effect == ECameraEffect::Blur_blurry;
  if (!blurs && !IsScreenPart(effect)) return LogOnce("没有镜头特效：" + nameOf(effect));
  if (effectCompDic.insert(effect).second && !blurs) {
    if (effect == ECameraEffect::Atmosphere_rain) {
      screen->SetFloat("intensity", operation->rainIntensity);
      screen->SetFloat("speed", operation->rainSpeed);
    }
    Show(nameOf(effect), true);
  }
  if (effect != ECameraEffect::Blur_movie) return;
  operation->fadeLeft = std::clamp(operation->fadeLeft, 0.0f, kMaxBlur);
  operation->fadeRight = std::clamp(operation->fadeRight, 0.0f, kMaxBlur);
  blurNext = operation->fadeLeft;
  blurTo = operation->fadeRight;
  blurTime = kBlurStepSeconds;
}

void SceneCameraMgr::CloseEffect(ECameraEffect effect) {
  std::erase_if(currentOperationList, [effect](const auto& each) { return each->cameraEffect == effect; });
  if (effectCompDic.erase(effect) == 0) return;
  Show(nameOf(effect), false);
  if (effect != ECameraEffect::Blur_movie) return;
  blurNext.reset();
  movieBlur = 0;
}

// Moves the movie blur's strength by one step, never past its final value.
void SceneCameraMgr::FadeBlur() {
  if (!blurNext || (blurTime += kFixedStep) < kBlurStepSeconds) return;
  blurTime = 0;
  movieBlur = *blurNext / kMaxBlur * kMaxBlurRadius;
  if (std::abs(blurTo - *blurNext) < kBlurStep)
    blurNext.reset();
  else
    *blurNext += blurTo > *blurNext ? kBlurStep : -kBlurStep;
}

// --- Behind a screen

void SceneCameraMgr::OpenBlur() { blurMovie = true; }

void SceneCameraMgr::CloseBlur() { blurMovie = false; }

void SceneCameraMgr::ShowEdges(const Color& color) {
  const float both = color.a + edges.a;
  if (both > 0) edges = Lerp(edges, color, color.a / both).WithAlpha(std::min(both, 1.0f));
}

// --- Stopped time

void SceneCameraMgr::OpenTimeStop() {
  if (timeStopGo) timeStopGo->SetActive(true);
  OpenComic();
}

void SceneCameraMgr::CloseTimeStop() {
  CloseComic();
  if (timeStopGo) timeStopGo->SetActive(false);
}

void SceneCameraMgr::OpenComic() {
  if (!comic) return;
  comic->SetEnabled(true);
  comic->DotSize = DotSize(MapMgr::nowMapId);
}

void SceneCameraMgr::CloseComic() {
  if (comic) comic->SetEnabled(false);
}

}  // namespace QV
