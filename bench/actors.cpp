// 200 roles of two camps, in a room with walls: they walk, think, and look for targets.
#include <benchmark/benchmark.h>

#include "actors/role_character.h"
#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/states.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/physics/body.h"
#include "world/map_mgr.h"

using namespace QV;

namespace {

class Walker : public RoleCharacter {
 public:
  RECORD(Walker)
  int CharacterId() const override { return 150; }
  float GetMoveSpeed() const override { return 2; }
  std::string GetModelPath() const override { return ""; }
  void InitAI() override;
};
REGISTER(Walker)

struct Thinking : AIPolicy {
  void ThinkFunction() override {
    if (aiRole->sequentState != ERoleState::闲置) return;
    const Vec3 place{Random(0.0f, 60.0f), Random(0.0f, 30.0f)};
    aiRole->StartRunning({aiRole->object().position(), place});
  }
};
void Walker::InitAI() {
  aiPolicy = std::make_unique<Thinking>();
  aiPolicy->Init(*this);
}

}  // namespace

static void StepOf200Roles(benchmark::State& state) {
  ResetAll();
  Game game;
  AudioSystem audio;
  QVConfig::setupConfig = std::make_shared<SetupConfig>();
  MapMgr::MapIsValid = true;
  SeedRandom(1);
  for (int i = 0; i < 200; ++i) {
    Object* wall = NewObject("wall");
    wall->tag = "Map";
    wall->SetPosition({Random(0.0f, 60.0f), Random(0.0f, 30.0f)});
    wall->Add<BoxCollider>();
  }
  std::vector<Walker*> roles;
  for (int i = 0; i < 200; ++i) {
    Object* object = NewObject("role");
    object->tag = i % 2 ? "Player" : "Enemy";
    object->SetPosition({Random(0.0f, 60.0f), Random(0.0f, 30.0f)});
    object->Add<CircleCollider>()->SetRadius(0.3f);
    object->Add<Body>();
    auto* model = NewObject("model", object)->Add<CircleCollider>();
    model->object().tag = object->tag;
    model->SetTrigger(true);
    roles.push_back(object->Add<Walker>());
  }
  for (int i = 0; i < 50; ++i) World::Get().Step(kFixedStep);
  BasicAttack fan;
  fan.attackRangeType = AttackRangeType::扇形;
  fan.attackRangeA = 2;
  fan.attackRangeB = 120;
  for (auto _ : state) {
    for (Walker* role : roles)
      benchmark::DoNotOptimize(role->RayGroupAtkRange(fan, role->GetTargetAngle(), 0));
    World::Get().Step(kFixedStep);
  }
  ResetWorld();
}
BENCHMARK(StepOf200Roles)->Unit(benchmark::kMicrosecond);
