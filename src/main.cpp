#include <chrono>
#include <thread>

#include "app/host/main.h"
#include "engine/core/run.h"
#include "engine/core/world.h"

int main() {
  using namespace engine;
  using namespace std::chrono;

  Object* boot = World::Get().Create("Main", nullptr, false);
  boot->Add<QV::QVMain>()->gameType = "DIZeve";
  boot->SetActive(true);

  constexpr microseconds kFrame = 1'000'000us / 60;
  for (auto last = steady_clock::now(); !World::Get().quitting();) {
    std::this_thread::sleep_until(last + kFrame);
    const auto now = steady_clock::now();
    World::Get().Step(duration<double>(now - last).count());
    last = now;
  }
  ResetAll();
}
