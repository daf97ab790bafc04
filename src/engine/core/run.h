// What outlives the world, such as a class's static switches, begins every run of the game with its first
// value:
//
//   static const engine::PerRun perRun(TimerService::IsPause);   // in one .cpp
#pragma once

#include <functional>

namespace engine {

class PerRun {
 public:
  explicit PerRun(std::function<void()> reset) { Add(std::move(reset)); }
  template <class... T>
  explicit PerRun(T&... variables) {
    (Add([&variables, first = variables] { variables = first; }), ...);
  }

 private:
  static void Add(std::function<void()> reset);
};

// Ends this run and begins the next: original operations, an empty world, first values. For tests, and at the
// end of the program.
void ResetAll();

}  // namespace engine
