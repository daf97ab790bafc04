#include "screens/misc/ui_timer.h"

#include "data/config/qv_config.h"
#include "data/story/flow_data.h"
#include "engine/core/log.h"
#include "framework/event_types.h"
#include "framework/helper/text.h"
#include "story/flow/track_flow.h"
#include "ui/screen/answers.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr Answer<UITimer> kAnswers[] = {
    {QVEventType::CV_TIMER_STOP, [](UITimer& screen, const Notification&) {
       screen.stopFlag = true;
       if (TrackFlow* flows = TrackFlow::Get()) flows->StopTimers();
     }}};

}  // namespace

void UITimer::Init(const Value::List& data) {
  CurMediator = std::make_shared<Listener<UITimer, kAnswers>>(MediatorName("UITimerMediator_"), this);
  UIBase::Init(data);
  const auto wait = data.size() > 1 ? data[0].As<std::shared_ptr<JustWaitTime>>() : nullptr;
  task = wait ? data[1].As<std::shared_ptr<Task>>() : nullptr;
  if (!task) {
    LogError("计时没有任务");
    return UIService::Instance()->CloseUI(this);
  }
  waitTime = wait->delaytime;
  Log(FormatText("Set  /  alltime={0}", {waitTime}));
  label->text = task->tname;
  for (const Ref<Label>& text : {label, timer}) text->object().SetActive(QVConfig::showDebug);
}

void UITimer::OnUpdate() {
  UIBase::OnUpdate();
  if (IsClosed()) return;
  const TrackFlow* flows = TrackFlow::Get();
  const auto left = flows ? flows->TimeLeft(*task) : std::nullopt;
  if (stopFlag || !left) return UIService::Instance()->CloseUI(this);
  waitTime = *left;
  timer->text = ChangeDecimalTimeToShowTime(FormatText("{0}", {waitTime}));
}

// --- Texts

std::string UITimer::ChangeDecimalTimeToShowTime(const std::string& text) {
  const std::size_t point = text.find('.');
  if (point == std::string::npos) return text + ":00";
  const double part = ParseNumber<double>("0" + text.substr(point)).value_or(0);
  const int seconds = static_cast<int>(part * 60);
  return text.substr(0, point) + (seconds < 10 ? ":0" : ":") + std::to_string(seconds);
}

std::string UITimer::parseTimeSeconds(int seconds, int type) {
  constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;
  std::string text;
  if (seconds >= kDay) text += std::to_string(seconds / kDay) + "day";
  if (seconds >= kHour) text += std::to_string(seconds % kDay / kHour) + "hour";
  if (seconds >= kMinute) text += std::to_string(seconds % kHour / kMinute) + "minute";
  if (seconds < kHour || type == 0) text += std::to_string(seconds % kMinute) + "second";
  return text;
}

}  // namespace QV
