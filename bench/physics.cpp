// A busy room: 2,000 walls, and 60 moving roles, each with a solid and a trigger circle.
#include "engine/physics/physics.h"

#include <benchmark/benchmark.h>

#include "actors/role_character.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"

using namespace engine;

namespace {

struct Room {
  std::vector<Object*> roles;

  Room() {
    ResetWorld();
    for (int i = 0; i < 2000; ++i) {
      Object* wall = NewObject("wall");
      wall->SetPosition({static_cast<float>(i % 50) * 2, static_cast<float>(i / 50) * 2});
      wall->Add<BoxCollider>();
    }
    for (int i = 0; i < 60; ++i) {
      Object* role = NewObject("role");
      role->SetPosition({static_cast<float>(i % 10) * 9 + 1, static_cast<float>(i / 10) * 12 + 1});
      role->Add<Body>();
      role->Add<CircleCollider>()->SetRadius(0.3f);
      auto* trigger = NewObject("model", role)->Add<CircleCollider>();
      trigger->SetTrigger(true);
      trigger->SetRadius(1);
      roles.push_back(role);
    }
    World::Get().Step(kFixedStep);
  }
  ~Room() { ResetWorld(); }

  void Walk(int step) {
    for (Object* role : roles) role->SetPosition(role->position() + Vec3(Direction(step * 7.0f) * 0.1f));
  }
};

}  // namespace

static void StepOfABusyRoom(benchmark::State& state) {
  Room room;
  int step = 0;
  for (auto _ : state) {
    room.Walk(++step);
    World::Get().Step(kFixedStep);
  }
}
BENCHMARK(StepOfABusyRoom)->Unit(benchmark::kMicrosecond);

// One role moves before each sweep.
static void SweepOfACircle(benchmark::State& state) {
  Room room;
  int i = 0;
  for (auto _ : state) {
    Object* role = room.roles[static_cast<std::size_t>(++i) % room.roles.size()];
    role->SetPosition(role->position() + Vec3(Direction(i * 7.0f) * 0.1f));
    benchmark::DoNotOptimize(CastCircle(role->position().XY(), 0.3f, Direction(i * 11.0f) * 4));
  }
}
BENCHMARK(SweepOfACircle)->Unit(benchmark::kMicrosecond);

// Two frequent questions of fights, among 500 colliders: does a wall block the way (0), and who stands near (1)?
static void BlockCastsAndCircles(benchmark::State& state) {
  ResetWorld();
  for (int i = 0; i < 500; ++i) {
    Object* object = NewObject(i % 5 ? "wall" : "role");
    object->tag = i % 5 ? "Map" : "Enemy";
    object->SetPosition({static_cast<float>(i % 25) * 2, static_cast<float>(i / 25) * 2});
    object->Add<CircleCollider>()->SetRadius(0.4f);
    if (i % 5 == 0) object->Add<QV::RoleCharacter>();
  }
  const auto* role = World::Get().Find("role")->Get<QV::RoleCharacter>();
  std::vector<Hit> hits;
  int i = 0;
  for (auto _ : state) {
    const Vec2 from{static_cast<float>(++i % 47) + 0.9f, static_cast<float>(i % 37) + 0.9f};
    if (state.range(0) == 0)
      benchmark::DoNotOptimize(
          QV::QVGraphic::CheckMapRangeBlock(role, from, from + Direction(static_cast<float>(i) * 11) * 4));
    else
      CastCircle(hits, from, 3);
  }
  ResetWorld();
}
BENCHMARK(BlockCastsAndCircles)->ArgNames({"circle"})->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
