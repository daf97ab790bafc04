/*
 * Drives timers by comparing the game clock with the start of each wait, so no time is summed up
 * per frame. TimerService owns a list of timers, updates them every frame and then drops those
 * that have fired, stand still and are held by nobody else. A timer from GenerateTimer that has
 * not fired stays listed until RemoveTimer takes it out.
 */
#include "framework/timer_service.h"

#include <algorithm>

namespace QV {

static const PerRun perRun(TimerService::IsPause, TimerService::playSpeed, TimerService::silenceEffects);

// --- Timer

Timer::Timer(float second) : f_StartTime(World::Get().GameTime()), f_TriggerTime(second) {}

void Timer::Run() { b_Tricking = true; }

void Timer::Wait() { f_StartTime = World::Get().GameTime(); }

void Timer::Stop() { b_Tricking = false; }

void Timer::Continue() { b_Tricking = true; }

void Timer::Restart() {
  b_Tricking = true;
  f_StartTime = World::Get().GameTime();
}

void Timer::ResetTriggerTime(float second) {
  f_StartTime = World::Get().GameTime();
  f_TriggerTime = second;
}

void Timer::OnUpdate(float deltaTime) {
  if (!b_Tricking || CumulativeTimer() < f_TriggerTime) return;
  // Moving the start by one wait keeps the overshoot: a 1 second loop that fires at 1.3 is due
  // again at 2.0, not 2.3. The state changes before tick, so a callback can stop or restart its
  // own timer.
  if (b_loop)
    f_StartTime += f_TriggerTime;
  else
    b_Tricking = false;
  fired_ = true;
  tick();
}

float Timer::CumulativeTimer() const { return static_cast<float>(World::Get().GameTime() - f_StartTime); }
int Timer::RemainingTime() const { return WholeSeconds(f_TriggerTime - CumulativeTimer()); }
int Timer::CurrentTime() const { return WholeSeconds(CumulativeTimer()); }

int Timer::WholeSeconds(float seconds) const {
  // With 3.8 seconds left this shows 4, since the fraction is cut off before 1 is added.
  return b_Tricking ? std::max(0, static_cast<int>(seconds) + 1) : static_cast<int>(f_TriggerTime);
}

// --- TimerService

std::shared_ptr<Timer> TimerService::GenerateTimer(float time) {
  return Timers.emplace_back(std::make_shared<Timer>(time));
}

std::shared_ptr<Timer> TimerService::RunDeday(float time, OnFinish func) {
  const auto timer = GenerateTimer(time);
  timer->tick.Add(std::move(func));
  timer->Run();
  return timer;
}

void TimerService::RemoveTimer(const std::shared_ptr<Timer>& timer) {
  PATCHABLE(TimerService::RemoveTimer, maybe(timer));
  const auto found = std::find(Timers.begin(), Timers.end(), timer);
  if (found == Timers.end()) return;
  timer->Stop();
  Timers.erase(found);
}

void TimerService::StopTimers() {
  for (const auto& timer : Timers) timer->Stop();
}

void TimerService::ContinueTimers() {
  for (const auto& timer : Timers) timer->Continue();
}

void TimerService::OnUpdate() {
  for (std::size_t i = 0; i < Timers.size(); ++i) {  // callbacks add and remove timers
    // The copied pointer keeps the timer alive if its callback removes it, and the index stays
    // usable when the list reallocates. Timers added by callbacks are visited in the same pass.
    const auto timer = Timers[i];
    timer->OnUpdate(FrameTime());
  }
  std::erase_if(Timers, [](const auto& timer) {  // ended timers that nobody else holds
    return timer->fired_ && !timer->b_Tricking && timer.use_count() == 1;
  });
}

void TimerService::GamePause(bool pause) {
  IsPause = pause;
  SetTimeScale(pause ? 0 : playSpeed ? playSpeed() : 1);
  if (silenceEffects) silenceEffects(pause);
}

void TimerService::SetTimeScale(float value) { World::Get().SetTimeScale(value); }

Routine TimerService::WaitTime(float time) {
  // Because of <=, even a time of 0 waits one step.
  for (float waited = 0; waited <= time; waited += kFixedStep) co_await FixedStep{};
}

std::string TimerService::SecondsChangeInto(int secInt) {
  constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;
  const auto twoDigits = [](int n) { return (n < 10 ? "0" : "") + std::to_string(n); };
  // Negative input shows as "00:00". 90061 gives "1:01:01:01": one day, then an hour, a minute and
  // a second.
  secInt = std::max(secInt, 0);
  std::string text;
  if (secInt >= kDay) text += std::to_string(secInt / kDay) + ":";
  if (secInt % kDay >= kHour) text += twoDigits(secInt % kDay / kHour) + ":";
  return text + twoDigits(secInt % kHour / kMinute) + ":" + twoDigits(secInt % kMinute);
}

std::shared_ptr<Timer> After(float seconds, Ref<Entity> owner, TimerService::OnFinish func) {
  return TimerService::Instance()->RunDeday(seconds, [owner, func = std::move(func)] {
    // The owner is checked when the timer fires, not when it is set.
    if (owner) func();
  });
}

}  // namespace QV
