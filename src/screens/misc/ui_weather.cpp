#include "screens/misc/ui_weather.h"

#include "app/host/game.h"
#include "data/enums/story.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

void UIWeather::Init(const Value::List& data) {
  UIBase::Init(data);
  BindChildren(object(), {{"白天", dayGo}, {"夜晚", nightGo}});
}

void UIWeather::CountsAsOpen(bool open) { UIService::IsWeatherOpen = open; }

void UIWeather::Show() {
  UIBase::Show();
  const ETimePeriod now = sceneProxy ? sceneProxy->CurrentTimePeriod() : ETimePeriod::None;
  if (dayGo) dayGo->SetActive(now == ETimePeriod::白天);
  if (nightGo) nightGo->SetActive(now == ETimePeriod::夜晚);
  Game::Get()->SendNotification(QVEventType::UI_MINIMAP_TIMEPERIOD);
  Run(Banner());
}

Routine UIWeather::Banner() {
  constexpr float kEnd = 3, kFadeFrom = 2.5f;
  for (float time = 0; time <= kEnd; time += kFixedStep) {
    SetAlpha(time < kFadeFrom ? 1 : 1 - time / kEnd);
    co_await NextFrame{};
  }
  UIService::Instance()->CloseUI(this);
}

}  // namespace QV
