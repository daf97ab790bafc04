// The whole game, without drawing, when a hundred enemies are hit in the same step. The time is that of the longest
// step; the counters show the longest step in each part of the fight, in microseconds.
#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>

#include "app/diagnostics/console_commands.h"
#include "app/host/main.h"
#include "data/config/qv_config.h"
#include "enemies/enemy.h"
#include "enemies/enemy_service.h"
#include "engine/assets/assets.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/play/play.h"
#include "player/hero/hero.h"
#include "player/player_service.h"

using namespace QV;

namespace {

constexpr int kEnemyCount = 100, kStepsPerSecond = 50, kRounds = 5;

// Starts the game, and puts the enemies into the practice room. With a spread of 0, all stand on one spot.
class Crowd {
 public:
  Crowd(int enemyId, float spread) {
    SeedRandom(1);
    assets::SetFolders(GAME_DATA, save_);
    play::Run("title", "wait 200", {Boot, Step, {}});
    ConsoleCommands::gmCommand({"gm", "arena"});
    play::Run("room", "until object 瓦德 within 600\nwait 200", {[] {}, Step, {}});
    QVConfig::heroUndead = true;
    const Vec3 middle = hero().object().position() + Vec3{3, 0, 0};
    for (int i = 0; i < kEnemyCount; ++i)
      EnemyService::Instance()->CreateEnemy(
          enemyId, middle + Vec3{Random(-spread, spread), Random(-spread, spread) / 2, 0});
    LongestStep(kStepsPerSecond / 2);
  }
  ~Crowd() {
    ResetAll();
    std::filesystem::remove_all(save_);
  }

  static Hero& hero() { return *PlayerService::Instance()->Hero; }

  // Returns the time of the longest step, in seconds of this thread. The first step includes `action`.
  static double LongestStep(int steps, std::function<void()> action = {}) {
    double longest = 0;
    for (int i = 0; i < steps; ++i) {
      assets::FinishLoading();
      const double start = Now();
      if (action) std::exchange(action, {})();
      World::Get().Step(kFixedStep);
      longest = std::max(longest, Now() - start);
    }
    return longest;
  }

  static double Hit(bool deadly) {
    RoleCharacter::Targets all;
    for (Enemy* enemy : World::Get().All<Enemy>()) {
      if (!enemy->info) continue;  // something that an enemy threw
      enemy->info->attr.HP = deadly ? 1 : enemy->GetMaxHp();
      if (deadly) enemy->info->attr.Ke = 0;
      all.push_back(enemy);
    }
    return LongestStep(kStepsPerSecond, [&] { hero().AttackHarm(all, {.beAttackedMove = 0.3f}); });
  }

  // Includes the steps after the time stop.
  static double HitInStoppedTime() {
    const auto stop = [](bool stands) {
      EnemyService::Instance()->TimeStop(QVConfig::stopTimeSign = stands);
    };
    stop(true);
    const double standing = Hit(false);
    return std::max(standing, LongestStep(kStepsPerSecond, [&] { stop(false); }));
  }

 private:
  static void Boot() {
    Object* boot = World::Get().Create("Main", nullptr, false);
    boot->Add<QVMain>()->gameType = "DIZeve";
    boot->SetActive(true);
  }
  static void Step() { LongestStep(1); }
  static double Now() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
  }

  const std::string save_ = std::filesystem::temp_directory_path() / "crowd-bench";
};

}  // namespace

static void HitsOn100Enemies(benchmark::State& state) {
  std::map<std::string, double> sums;
  for (auto _ : state) {
    const Crowd crowd(static_cast<int>(state.range(0)), static_cast<float>(state.range(1)));
    std::map<std::string, double> longest{{"calm", Crowd::LongestStep(kStepsPerSecond)}};
    longest["first"] = Crowd::Hit(false);
    for (int round = 0; round < kRounds; ++round)
      longest["again"] = std::max(longest["again"], Crowd::Hit(false));
    longest["stopped"] = Crowd::HitInStoppedTime();
    longest["deadly"] = Crowd::Hit(true);
    double all = 0;
    for (const auto& [part, seconds] : longest) {
      sums[part] += seconds * 1e6;
      all = std::max(all, seconds);
    }
    state.SetIterationTime(all);
  }
  for (const auto& [part, sum] : sums) state.counters[part] = {sum, benchmark::Counter::kAvgIterations};
}

// Measures each kind of enemy that comes in crowds, on one spot and spread out.
static void AddEveryKind(benchmark::internal::Benchmark* bench) {
  for (const auto& kind : enumNames(EEnemyId{}).Members())
    if (kind.value > 1000 && kind.value < 1500)
      for (const int spread : {0, 3}) bench->Args({kind.value, spread});
}
BENCHMARK(HitsOn100Enemies)
    ->Apply(AddEveryKind)
    ->ArgNames({"enemy", "spread"})
    ->Iterations(1)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);
