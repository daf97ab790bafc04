// Scripts: calls of an operation that a script replaces, and calls and assignments by a script.
#include <benchmark/benchmark.h>

#include "engine/core/patch.h"
#include "engine/core/world.h"
#include "engine/script/environment.h"

using namespace engine;

namespace benchscript {

struct Counter : Component {
  RECORD(Counter, sum)
  int sum = 0;
  int Add(int n) {
    PATCHABLE(Counter::Add, n);
    return sum += n;
  }
};
REGISTER(Counter)

}  // namespace benchscript
using namespace benchscript;

static void CallOfReplacedOperation(benchmark::State& state) {
  ScriptEnvironment lua;
  lua.Run("patch('benchscript.Counter', 'Add', function(self, n) return n end)", "bench");
  Counter* counter = NewObject("counter")->Add<Counter>();
  for (auto _ : state) counter->Add(1);
}
BENCHMARK(CallOfReplacedOperation);

// A thousand rounds of a loop in Lua.
static void RunScript(benchmark::State& state, const std::string& body) {
  ScriptEnvironment lua;
  ScriptTable globals = lua.NewTable();
  globals.Set("counter", NewObject("counter")->Add<Counter>());
  lua.Run("function run() for i = 1, 1000 do " + body + " end end", "bench", &globals);
  const auto run = globals.Get("run").As<std::function<void()>>();
  for (auto _ : state) run();
}
BENCHMARK_CAPTURE(RunScript, Calls1000, std::string("counter:Add(i)"))->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(RunScript, Fields1000, std::string("counter.sum = i"))->Unit(benchmark::kMicrosecond);
