#include "screens/misc/ui_weather.h"

#include "app/host/game.h"
#include "data/enums/story.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

void UIWeather::CountsAsOpen(bool open) { UIService::IsWeatherOpen = open; }

void UIWeather::Show() {
  UIBase::Show();
  const ETimePeriod now = sceneProxy ? sceneProxy->CurrentTimePeriod() : ETimePeriod::None;
  dayGo->SetActive(now == ETimePeriod::白天);
  nightGo->SetActive(now == ETimePeriod::夜晚);
  Notify(QVEventType::UI_MINIMAP_TIMEPERIOD);
  Run(Banner());
}

Routine UIWeather::Banner() {
  constexpr float kSeconds = 3, kFadeStart = 2.5f;
  for (float time = 0; time <= kSeconds; time += kFixedStep) {
    SetAlpha(time < kFadeStart ? 1 : 1 - time / kSeconds);
    co_await NextFrame{};
  }
  Close(nullptr);
}

}  // namespace QV
