#include "fx/flip_service.h"

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/ui/bars.h"
#include "framework/timer_service.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {
constexpr Color kCoverColor{0.114f, 0.114f, 0.122f, 1};
constexpr float kFillSeconds = 3;
}  // namespace

void FlipService::Init() {
  UIService* screens = UIService::Instance();
  if (!screens->UiRoot()) return;
  fadeScreen = screens->UiRoot()->FirstInChildren<ColorFade>();
  if (fadeScreen) uiProgress = screens->CreatePart("UIProgress", fadeScreen->Overlay());
}

void FlipService::FadeScreenColorIn(std::function<void()> outComplete, bool hasProgress,
                                    std::optional<Color> color) {
  if (progressRoutine) progressRoutine->Stop();
  progressRoutine.reset();
  if (uiProgress) uiProgress->SetActive(hasProgress);
  if (hasProgress) UpdateProgress(0);
  const auto covered = [this, outComplete = std::move(outComplete), hasProgress] {
    if (outComplete) outComplete();
    if (hasProgress) progressRoutine = Run(ChangeProgress());
  };
  fadeScreen ? fadeScreen->Cover(color.value_or(kCoverColor), covered) : covered();
}

void FlipService::FadeScreenColorOut() {
  FinishProgress();
  if (fadeScreen) fadeScreen->Uncover();
  if (uiProgress && !IsCovered()) uiProgress->SetActive(false);  // it would stand over the room
}

bool FlipService::IsCovered() {
  const ColorFade* fade = Instance()->fadeScreen.get();
  return fade && fade->IsClosed();
}

void FlipService::UpdateProgress(float rate) {
  if (!uiProgress) return;
  auto* bar = uiProgress->FirstInChildren<Slider>(true);
  if (bar) bar->SetValue(rate);
}

void FlipService::FinishProgress() {
  if (!progressRoutine) return;
  progressRoutine->Stop();
  progressRoutine.reset();
  UpdateProgress(1);
}

Routine FlipService::ChangeProgress() {
  const double start = World::Get().RealTime();
  for (double elapsed = 0; elapsed < kFillSeconds; elapsed = World::Get().RealTime() - start) {
    UpdateProgress(static_cast<float>(elapsed / kFillSeconds));
    co_await EndOfFrame{};
  }
}

Routine FlipService::HandleFlip(Ref<ColorFade> transitionBase, float timeDelay) {
  if (!transitionBase) co_return;
  transitionBase->Cover(kCoverColor, nullptr);
  if (timeDelay < 0) co_return;
  co_await Seconds{timeDelay};
  const std::function<bool()> covered = [transitionBase] {
    return !transitionBase || !transitionBase->IsCovering();
  };
  co_await Until{covered};
  if (transitionBase) transitionBase->Uncover();
}

}  // namespace QV
