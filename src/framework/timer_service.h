// Game time: timers, delayed calls, and the pause. Everything here stands still while the game is paused.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "framework/names.h"
#include "framework/singleton.h"

namespace QV {

// Fires once, or again and again, after a wait in game time. TimerService makes them.
class Timer : public Record {
 public:
  explicit Timer(float second = 0);

  Event<> tick;             // what fires
  bool b_Tricking = false;  // running
  double f_StartTime;       // the current wait began then
  float f_TriggerTime;      // and lasts so long
  bool b_loop = false;      // the next wait begins where the last one ended
  RECORD(Timer, b_Tricking, f_StartTime, f_TriggerTime, b_loop)

  void Run();   // does not touch the start time
  void Wait();  // begins the wait again, whether running or not
  void Stop();
  void Continue();  // the time spent stopped counts
  void Restart();   // runs, and begins the wait again
  void ResetTriggerTime(float second);
  void OnUpdate(float deltaTime);  // fires when due

  // Since the wait began.
  float CumulativeTimer() const;
  // For display: whole seconds, the one that has begun included. The length of the wait while stopped.
  int RemainingTime() const;
  int CurrentTime() const;

 private:
  friend class TimerService;
  int WholeSeconds(float seconds) const;
  bool fired_ = false;
};

class TimerService : public SingletonComponent<TimerService> {
 public:
  RECORD(TimerService)
  using OnFinish = std::function<void()>;

  static inline bool IsPause = false;
  // What a pause needs from others, who give it when they begin: the player's speed of game time, and that effects
  // fall silent or are heard again.
  static inline std::function<float()> playSpeed;
  static inline std::function<void(bool silence)> silenceEffects;

  // Stopped and without a callback: set tick and b_loop, then Run.
  std::shared_ptr<Timer> GenerateTimer(float time);
  // Calls func once. It outlives maps and scenes: what belongs to an object uses After, below.
  std::shared_ptr<Timer> RunDeday(float time, OnFinish func);
  void RemoveTimer(const std::shared_ptr<Timer>& timer);
  void StopTimers();
  void ContinueTimers();

  // Game time stands still and sound effects are silent. There is no nesting: one resume ends any number of
  // pauses, and applies the play speed of the settings.
  void GamePause(bool pause);
  void SetTimeScale(float value);
  static constexpr float kSlowest = 0.1f, kFastest = 10;  // of the player's speeds

  // Waits fixed steps until their sum exceeds the time.
  Routine WaitTime(float time);
  // 61 is "01:01", 3600 is "01:00:00". Whole days stand in front.
  std::string SecondsChangeInto(int secInt);

  void OnUpdate() override;

 private:
  std::vector<std::shared_ptr<Timer>> Timers;  // in order of creation
};

// Calls func once, unless its owner is gone by then.
std::shared_ptr<Timer> After(float seconds, Ref<Entity> owner, TimerService::OnFinish func);

}  // namespace QV
