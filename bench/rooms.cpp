// Rooms: the search for a way across a large one, and the loading of a full one.
#include <benchmark/benchmark.h>

#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "world/path_engine.h"

using namespace QV;

// Nine walls stand across the way, each with a gap in the middle.
static void WayAcrossRoom(benchmark::State& state) {
  ResetWorld();
  PathEngine::Cells blocked;
  for (int column = 20; column < 200; column += 20)
    for (int line = 0; line < 100; ++line)
      if (line < 48 || line > 52) blocked.insert({column, line, 0});
  Object* room = NewObject("room");
  NewObject("grid", room)->Add<TileGrid>()->cellSize = {1, 1};
  auto* ways = room->Add<PathEngine>();
  ways->obstacleSet = &blocked;
  std::size_t points = 0;
  for (auto _ : state) {
    const auto way = ways->GetLinePoint(nullptr, {1, 50}, {198, 50});
    points = way ? way->size() : 0;
  }
  state.counters["points"] = static_cast<double>(points);
  ResetWorld();
}
BENCHMARK(WayAcrossRoom)->Unit(benchmark::kMicrosecond);

// A wall without a gap: the search gives up at its limit.
static void NoWayOut(benchmark::State& state) {
  ResetWorld();
  PathEngine::Cells blocked;
  for (int line = -200; line < 200; ++line) blocked.insert({100, line, 0});
  Object* room = NewObject("room");
  NewObject("grid", room)->Add<TileGrid>()->cellSize = {1, 1};
  auto* ways = room->Add<PathEngine>();
  ways->obstacleSet = &blocked;
  for (auto _ : state) benchmark::DoNotOptimize(ways->GetLinePoint(nullptr, {1, 50}, {198, 50}));
  ResetWorld();
}
BENCHMARK(NoWayOut)->Unit(benchmark::kMicrosecond);

// 500 objects with pictures and colliders: parses their template, creates them, and runs their first frame.
static void LoadRoom(benchmark::State& state) {
  ResetWorld();
  std::string parts;
  for (int i = 0; i < 500; ++i)
    parts += std::string(i ? "," : "") + R"({"tag": "Map", "position": [)" + std::to_string(i % 40) + "," +
             std::to_string(i / 40) + R"(], "SpriteRenderer": {}, "BoxCollider": {"size": [1, 1]}})";
  const std::string json = R"({"children": [)" + parts + "]}";
  for (auto _ : state) {
    Object* room = Template::Parse("room", json)->Make();
    World::Get().Step(0.02);
    World::Get().DestroyNow(room);
  }
  ResetWorld();
}
BENCHMARK(LoadRoom)->Unit(benchmark::kMillisecond);
