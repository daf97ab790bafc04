// Variables that outlive the world, such as a class's static flags, get their initial values back before
// every new run of the game:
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

// Ends this run and prepares the next one: restores replaced operations, empties the world and resets all
// PerRun variables. For tests, and at the end of the program.
void ResetAll();

}  // namespace engine
