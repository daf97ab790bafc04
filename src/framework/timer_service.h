// Timers, delayed calls and the pause. All timers run in game time, which stops while the game is paused.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "framework/names.h"
#include "framework/singleton.h"

namespace QV {

// Fires once or repeatedly, after a wait in game time. TimerService creates timers.
class Timer : public Record {
 public:
  explicit Timer(float second = 0);

  Event<> tick;             // called when the timer fires
  bool b_Tricking = false;  // running
  double f_StartTime;       // start of the current wait, in game time
  float f_TriggerTime;      // length of the wait, in seconds
  bool b_loop = false;      // repeats: the next wait begins where the last one ended
  RECORD(Timer, b_Tricking, f_StartTime, f_TriggerTime, b_loop)

  void Run();   // starts the timer without restarting the wait
  void Wait();  // restarts the wait without starting the timer
  void Stop();
  void Continue();  // the time while it was stopped counts
  void Restart();   // starts the timer and restarts the wait
  void ResetTriggerTime(float second);
  void OnUpdate(float deltaTime);  // fires when due

  // Seconds since the wait began.
  float CumulativeTimer() const;
  // For display: whole seconds, including the one that has begun. While the timer is stopped, the length of the wait.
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
  // Used by GamePause and set by other parts of the game when they start: returns the player's speed of game
  // time, and mutes or unmutes sound effects.
  static inline std::function<float()> playSpeed;
  static inline std::function<void(bool silence)> silenceEffects;

  // Creates a stopped timer without a callback: set tick and b_loop, then call Run.
  std::shared_ptr<Timer> GenerateTimer(float time);
  // Calls `func` once, even after a change of map or scene. For calls that belong to an object, use After, below.
  std::shared_ptr<Timer> RunDeday(float time, OnFinish func);
  void RemoveTimer(const std::shared_ptr<Timer>& timer);
  void StopTimers();
  void ContinueTimers();

  // Pauses or resumes game time and sound effects. Pauses are not nested: one resume ends all of them and
  // restores the play speed of the settings.
  void GamePause(bool pause);
  void SetTimeScale(float value);
  static constexpr float kMinPlaySpeed = 0.1f, kMaxPlaySpeed = 10;  // in the settings

  // Waits in fixed steps until their sum exceeds the time.
  Routine WaitTime(float time);
  // 61 gives "01:01", 3600 gives "01:00:00". Whole days come first.
  std::string SecondsChangeInto(int secInt);

  void OnUpdate() override;

 private:
  std::vector<std::shared_ptr<Timer>> Timers;  // in order of creation
};
extern template class SingletonComponent<TimerService>;

// Calls `func` once, unless its owner has been destroyed by then.
std::shared_ptr<Timer> After(float seconds, Ref<Entity> owner, TimerService::OnFinish func);

}  // namespace QV
