// Work that takes several frames, written as one function:
//
//   Routine Fade(Ref<Sprite> sprite, float seconds) {
//     co_await Seconds{0.5f};
//     if (!sprite) co_return;
//     co_await Animate(Clock::Game, seconds, [sprite](float k) { if (sprite) sprite->alpha = 1 - k; });
//   }
//   Running fade = component->Run(Fade(sprite, 0.2f));
//
// Run executes the routine up to its first wait. The routine ends when its component is destroyed or the
// component's object becomes inactive; it goes on when the component is only disabled. Pass parameters by
// value, never as lambda captures of a coroutine, and test every Ref again after each wait. With g++ 12, a
// capturing lambda written inside co_await Until{…} is destroyed twice: store it in a variable first.
#pragma once

#include <coroutine>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/entity.h"

namespace engine {

class Component;

enum class Clock { Game, Real };  // scaled game time; real time, which also passes while the game is paused

// What can be awaited. Every wait lets at least one frame (or step) pass.
struct NextFrame {};
struct Seconds {
  float seconds = 0;
  Clock clock = Clock::Game;
};
struct FixedStep {};
struct EndOfFrame {};  // after drawing
struct Until {
  // Not an aggregate: g++ 12 destroys an awaited aggregate twice.
  explicit Until(std::function<bool()> ready) : ready(std::move(ready)) {}
  std::function<bool()> ready;  // called once a frame
};

namespace detail {

struct RoutineTask;

struct Wait {
  enum class Kind { None, Frame, Time, Step, End, Condition } kind = Kind::None;
  double due = 0;
  std::uint64_t after = 0;  // frame or step number that must have passed
  Clock clock = Clock::Game;
  std::function<bool()> ready;
};

}  // namespace detail

class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  Routine() = default;
  explicit Routine(Handle handle) : handle_(handle) {}
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  struct Awaiter;
  Awaiter operator co_await() &&;

 private:
  friend class Routines;
  Handle handle_ = nullptr;
};

struct Routine::promise_type {
  std::shared_ptr<detail::RoutineTask> task;  // the started routine that this one is part of
  Handle parent = nullptr;

  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(Handle done) noexcept;
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();

  struct Pause {
    detail::Wait wait;
    bool await_ready() const noexcept { return false; }
    void await_suspend(Handle waiting);
    void await_resume() const noexcept {}
  };
  Pause await_transform(NextFrame);
  Pause await_transform(Seconds wait);
  Pause await_transform(FixedStep);
  Pause await_transform(EndOfFrame);
  Pause await_transform(Until wait);
  Routine&& await_transform(Routine&& routine) { return std::move(routine); }
};

struct Routine::Awaiter {
  Handle child;
  bool await_ready() const noexcept { return !child || child.done(); }
  std::coroutine_handle<> await_suspend(Handle parent) noexcept;
  void await_resume() const noexcept {}
};
inline Routine::Awaiter Routine::operator co_await() && { return {handle_}; }

// A routine that was started.
class Running {
 public:
  Running() = default;
  explicit Running(std::shared_ptr<detail::RoutineTask> task) : task_(std::move(task)) {}
  void Stop();  // no effect after the end; a routine that stops itself ends at its next wait
  bool Done() const;

 private:
  std::shared_ptr<detail::RoutineTask> task_;
};

// Runs one routine at a time: starting another stops the one before.
class RoutineSlot {
 public:
  void Run(Component* owner, Routine routine);
  void Stop() { running_.Stop(); }
  bool Done() const { return running_.Done(); }

 private:
  Running running_;
};

// Calls step(k) now and in every frame, with k growing from 0 to exactly 1 in the given time: for fades,
// slides and blends.
Routine Animate(Clock clock, float seconds, std::function<void(float)> step);

// The scheduler. The frame loop drives it.
class Routines {
 public:
  Running Run(Component* owner, Routine routine);
  void StopAll(const Component* owner);
  void ResumeFrame();
  void ResumeStep();
  void ResumeEndOfFrame();
  void Clear();
  std::size_t Count() const { return tasks_.size(); }

 private:
  using Task = std::shared_ptr<detail::RoutineTask>;
  template <class Due>
  void Resume(Due due);
  std::vector<Task> tasks_;
};

}  // namespace engine
