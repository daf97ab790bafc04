// A hundred enemies that all are hit in the same step, again and again, and those that replay what stopped time kept.
#include "enemies/enemy.h"

#include <benchmark/benchmark.h>

#include "actors/character_model.h"
#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/physics/body.h"
#include "world/map_mgr.h"

using namespace QV;

namespace {

class Striker : public RoleCharacter {
 public:
  RECORD(Striker)
  int CharacterId() const override { return 1; }
  std::string GetModelPath() const override { return ""; }
};
REGISTER(Striker)

}  // namespace

static void HitsOn100Enemies(benchmark::State& state) {
  ResetAll();
  SetLogEcho(false);
  Game game;
  AudioSystem audio;
  QVConfig::setupConfig = SetupConfig::Create();
  MapMgr::MapIsValid = true;
  SeedRandom(1);
  auto* striker = NewObject("striker")->Add<Striker>();
  std::vector<Enemy*> enemies;
  for (int i = 0; i < 100; ++i) {
    Object* object = NewObject("enemy");
    object->tag = "Enemy";
    object->SetPosition({Random(0.0f, 12.0f), Random(0.0f, 6.0f)});
    object->Add<CircleCollider>()->SetRadius(0.3f);
    object->Add<Body>();
    auto* enemy = object->Add<Enemy>();
    Object* model = NewObject("model", object);
    model->Add<Animator>();
    enemy->characterModel = model->Add<CharacterModel>();
    enemies.push_back(enemy);
    EnemyService::Instance()->AddEnemy(*enemy);
  }
  World::Get().Step(kFixedStep);
  for (Enemy* enemy : enemies) enemy->info->attr.HP = enemy->info->attr.HPBase = 1'000'000'000;
  const auto hit = BeAttackParam::Create(striker, 10, 0.1f);
  for (auto _ : state) {
    for (Enemy* enemy : enemies) enemy->BeATK(hit);
    World::Get().Step(kFixedStep);
  }
  ResetWorld();
}
BENCHMARK(HitsOn100Enemies)->Unit(benchmark::kMicrosecond);
