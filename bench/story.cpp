// Many open tasks and missions: a frame of the game's scene, and reports of what happened in the game.
#include <benchmark/benchmark.h>

#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/enemies.h"
#include "data/enums/story.h"
#include "engine/core/run.h"
#include "engine/core/world.h"
#include "story/flow/track_flow.h"
#include "story/flow/track_mgr.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"

using namespace QV;

namespace {

// Opens `count` tasks and as many missions, which all wait for something.
class OpenStory {
 public:
  explicit OpenStory(int count) {
    QVConfig::setupConfig = std::make_shared<SetupConfig>();
    game_.RegisterProxy(std::make_unique<SceneProxy>());
    NewObject("GameFacade")->Add<GameFacade>();
    World::Get().Step(kFixedStep);
    SceneProxy::Get()->saveData = std::make_shared<SaveData>();  // earlier, the scene would look for its room
    for (int i = 0; i < count; ++i) {
      auto task = std::make_shared<NormalTask>();
      task->tid = i + 1;
      auto& need = task->conditionList.emplace_back();
      need.eCountOperation = EFlowCondition::完成任务;
      need.missionId = 1;
      need.needed = true;
      Track().trackFlow->taskDic[task->tid] = task;
      Track().trackFlow->Accept(task);

      auto mission = std::make_shared<Mission>();
      mission->id = i + 1000;
      auto& kill = mission->finishList.emplace_back().conditionList.emplace_back();
      kill.conditionType = EMissionCondition::击杀某个怪物;
      kill.enemyId = EEnemyId::老鼠;
      Track().trackMission->AddMission(mission, EMissionType::互动, true);
    }
  }
  ~OpenStory() { ResetAll(); }
  static TrackMgr& Track() { return *GameFacade::GetTrackMgr(); }

 private:
  Game game_;
  AudioSystem audio_;
};

}  // namespace

static void FrameOfStory(benchmark::State& state) {
  const OpenStory story(static_cast<int>(state.range()));
  for (auto _ : state) World::Get().Step(kFixedStep);
}
BENCHMARK(FrameOfStory)->Arg(0)->Arg(500)->Unit(benchmark::kMicrosecond);

// Reports the death of an enemy that no mission asks for.
static void ReportToMissions(benchmark::State& state) {
  const OpenStory story(static_cast<int>(state.range()));
  for (auto _ : state) OpenStory::Track().CheckMission(EMissionCondition::击杀某个怪物, {EEnemyId::None});
}
BENCHMARK(ReportToMissions)->Arg(500)->Unit(benchmark::kMicrosecond);

static void ReportToTasks(benchmark::State& state) {
  const OpenStory story(static_cast<int>(state.range()));
  for (auto _ : state) OpenStory::Track().CheckFlow();
}
BENCHMARK(ReportToTasks)->Arg(500)->Unit(benchmark::kMicrosecond);
