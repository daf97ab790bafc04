// The engine's core: frames of idle components, running routines, logged errors, calls with and without a patch slot.
#include <benchmark/benchmark.h>

#include "engine/core/log.h"
#include "engine/core/patch.h"
#include "engine/core/world.h"

using namespace engine;

// The console belongs to the results: no benchmark writes its log there.
static const bool kQuiet = (SetLogEcho(LogEcho::Off), true);

namespace benchcore {

struct Idle : Component {
  void OnFixedUpdate() override {}
  void OnUpdate() override {}
  void OnLateUpdate() override {}
};

struct Patched : Component {
  RECORD(Patched)
  int sum = 0;
  __attribute__((noinline)) void Add(int n) {
    PATCHABLE(Patched::Add, n);
    sum += n;
  }
  __attribute__((noinline)) void AddPlain(int n) { sum += n; }
};
REGISTER(Patched)

Routine EveryFrame(int* count) {
  for (;; co_await NextFrame{}) ++*count;
}

}  // namespace benchcore
using namespace benchcore;

static void FrameOf10000Components(benchmark::State& state) {
  ResetWorld();
  for (int i = 0; i < 10'000; ++i) NewObject("idle")->Add<Idle>();
  for (auto _ : state) World::Get().Step(0.02);
  ResetWorld();
}
BENCHMARK(FrameOf10000Components)->Unit(benchmark::kMicrosecond);

static void Routines1000(benchmark::State& state) {
  ResetWorld();
  int count = 0;
  Component* owner = NewObject("owner")->Add<Idle>();
  for (int i = 0; i < 1000; ++i) owner->Run(EveryFrame(&count));
  for (auto _ : state) World::Get().Step(0.001);
  ResetWorld();
}
BENCHMARK(Routines1000)->Unit(benchmark::kMicrosecond);

static void LoggedError(benchmark::State& state) {
  for (auto _ : state) LogError("broken");
}
BENCHMARK(LoggedError)->Unit(benchmark::kMicrosecond);

static void CallWithoutPatchSlot(benchmark::State& state) {
  Patched* object = NewObject("o")->Add<Patched>();
  for (auto _ : state) object->AddPlain(1);
}
BENCHMARK(CallWithoutPatchSlot);

static void CallWithEmptyPatchSlot(benchmark::State& state) {
  Patched* object = NewObject("o")->Add<Patched>();
  for (auto _ : state) object->Add(1);
}
BENCHMARK(CallWithEmptyPatchSlot);
