#include "engine/core/routine.h"

#include "engine/core/log.h"
#include "engine/core/world.h"

namespace engine {

// One started routine with all the routines it waits for.
struct detail::RoutineTask {
  Component* owner;
  Routine routine;
  std::coroutine_handle<> next;  // resumed after the wait
  Wait wait;
  bool running = false;
  bool ended = false;

  void Resume() {
    running = true;
    wait.kind = Wait::Kind::None;
    next.resume();
    running = false;
    if (ended) routine = {};
  }
  void Stop() {
    ended = true;
    if (!running) routine = {};
  }
};

using detail::Wait;

std::coroutine_handle<> Routine::promise_type::Final::await_suspend(Handle done) noexcept {
  promise_type& promise = done.promise();
  if (promise.task->ended) return std::noop_coroutine();
  if (promise.parent) return promise.parent;
  promise.task->ended = true;
  return std::noop_coroutine();
}

void Routine::promise_type::unhandled_exception() {
  task->ended = true;
  try {
    throw;
  } catch (const std::exception& error) {
    Log(std::string("A routine ended with an error: ") + error.what(), LogType::Exception);
  } catch (...) {
    Log("A routine ended with an unknown error.", LogType::Exception);
  }
}

std::coroutine_handle<> Routine::Awaiter::await_suspend(Handle parent) noexcept {
  child.promise().task = parent.promise().task;
  child.promise().parent = parent;
  if (child.promise().task->ended) return std::noop_coroutine();
  return child;
}

void Routine::promise_type::Pause::await_suspend(Handle waiting) {
  detail::RoutineTask& task = *waiting.promise().task;
  task.next = waiting;
  task.wait = std::move(wait);
}

using Pause = Routine::promise_type::Pause;

Pause Routine::promise_type::await_transform(NextFrame) {
  return {{Wait::Kind::Frame, 0, World::Get().FrameCount(), {}, {}}};
}
Pause Routine::promise_type::await_transform(Seconds wait) {
  const World& world = World::Get();
  const double now = wait.clock == Clock::Game ? world.GameTime() : world.RealTime();
  return {{Wait::Kind::Time, now + std::max(wait.seconds, 0.0f), world.FrameCount(), wait.clock, {}}};
}
Pause Routine::promise_type::await_transform(FixedStep) {
  return {{Wait::Kind::Step, 0, World::Get().StepCount(), {}, {}}};
}
Pause Routine::promise_type::await_transform(EndOfFrame) { return {{Wait::Kind::End, 0, 0, {}, {}}}; }
Pause Routine::promise_type::await_transform(Until wait) {
  return {{Wait::Kind::Condition, 0, World::Get().FrameCount(), {}, std::move(wait.ready)}};
}

void Running::Stop() {
  const auto task = std::exchange(task_, nullptr);
  if (task && !task->ended) task->Stop();
}
bool Running::Done() const { return !task_ || task_->ended; }

void RoutineSlot::Run(Component* owner, Routine routine) {
  running_.Stop();
  running_ = owner->Run(std::move(routine));
}

Routine Animate(Clock clock, float seconds, std::function<void(float)> step) {
  const World& world = World::Get();
  const auto now = [&world, clock] { return clock == Clock::Game ? world.GameTime() : world.RealTime(); };
  const double start = now();
  while (now() - start < seconds) {
    step(static_cast<float>((now() - start) / seconds));
    co_await NextFrame{};
  }
  step(1);
}

Running Routines::Run(Component* owner, Routine routine) {
  if (!routine.handle_) return {};
  auto task = std::make_shared<detail::RoutineTask>();
  task->owner = owner;
  task->next = routine.handle_;
  routine.handle_.promise().task = task;
  task->routine = std::move(routine);
  tasks_.push_back(task);
  task->Resume();
  return Running(std::move(task));
}

void Routines::StopAll(const Component* owner) {
  for (std::size_t i = 0; i < tasks_.size(); ++i)
    if (tasks_[i]->owner == owner && !tasks_[i]->ended) Task(tasks_[i])->Stop();
}

void Routines::Clear() {
  const auto tasks = std::exchange(tasks_, {});
  for (const Task& task : tasks) task->Stop();
}

template <class Due>
void Routines::Resume(Due due) {
  const std::size_t count = tasks_.size();  // routines started meanwhile have run already
  for (std::size_t i = 0; i < count && i < tasks_.size(); ++i) {
    const Task task = tasks_[i];
    // Testing a condition may end this routine, or all of them.
    if (!task->ended && !task->running && due(task->wait) && !task->ended) task->Resume();
  }
  std::erase_if(tasks_, [](const Task& task) { return task->ended; });
}

void Routines::ResumeFrame() {
  const World& world = World::Get();
  const std::uint64_t frame = world.FrameCount();
  const double game = world.GameTime() + 1e-6, real = world.RealTime() + 1e-6;
  Resume([&](const Wait& wait) {
    switch (wait.kind) {
      case Wait::Kind::Frame:
        return frame > wait.after;
      case Wait::Kind::Time:
        return frame > wait.after && (wait.clock == Clock::Game ? game : real) >= wait.due;
      case Wait::Kind::Condition:
        return frame > wait.after && wait.ready();
      default:
        return false;
    }
  });
}

void Routines::ResumeStep() {
  const std::uint64_t step = World::Get().StepCount();
  Resume([&](const Wait& wait) { return wait.kind == Wait::Kind::Step && step > wait.after; });
}

void Routines::ResumeEndOfFrame() {
  Resume([](const Wait& wait) { return wait.kind == Wait::Kind::End; });
}

}  // namespace engine
