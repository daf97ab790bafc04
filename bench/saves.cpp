// Saving late in a long game. The save is copied between two frames, so the player must not notice it.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/save/game_save.h"
#include "engine/assets/assets.h"
#include "framework/helper/qv_helper.h"

using namespace QV;

// 10,000 entries of progress, 300 items, 60 missions.
static std::shared_ptr<SaveData> LongGame() {
  const auto save = std::make_shared<SaveData>();
  save->saveInfo.name = "寻找酒馆";
  save->originMapData = std::make_shared<TempMapData>();
  save->originMapData->roleList.resize(20);
  for (std::uint32_t i = 0; i < 2000; ++i) {
    save->dialogAppeared.insert(100'000 + i * 7);
    save->dialogOptionRepeatedChecked.insert(20'000 + i * 3);
    save->finishedTask.insert(static_cast<int>(10'010'000 + i * 11));
    save->murmurRecordSet.insert("自言自语" + std::to_string(i));
    save->resourceDic[static_cast<EGameMap>(11 + i % 50)].statusPermanentDic[static_cast<int>(i)] =
        EResourceStatus::已交互;
  }
  for (std::uint32_t id = 1; id <= 300; ++id)
    save->bagData.items.insert(id, ItemData::Create(id, 5, EItemType::材料));
  for (int group = 1; group <= 60; ++group) {
    save->missionInfo.nowMissionDic[group] = {group * 1000, group * 1000 + 1};
    save->missionInfo.groupMissionIdDic[group] = group * 1000;
    save->missionInfo.groupLogDic[group] = {"去酒馆" + std::to_string(group), "找到那个人"};
  }
  return save;
}

static void CopySave(benchmark::State& state) {
  const auto save = LongGame();
  for (auto _ : state) benchmark::DoNotOptimize(QVHelper::DepthClone(save));
}
BENCHMARK(CopySave)->Unit(benchmark::kMillisecond);

// Writes a file of one or ten such saves, until it is safe on the disk.
static void WriteSaves(benchmark::State& state) {
  const std::string folder = std::filesystem::temp_directory_path() / "saves-benchmark";
  const std::string before = assets::SaveFolder();
  assets::SetFolders(assets::DataFolder(), folder);
  const auto all = std::make_shared<GameSave>();
  all->defaultSave = LongGame();
  for (int id = 1; id < state.range(0); ++id) all->saveDic.insert(static_cast<std::uint32_t>(id), LongGame());
  for (auto _ : state)
    if (!QVConfig::ExportSaveData(all, QVConfig::GetSaveFileName())) state.SkipWithError("not written");
  assets::SetFolders(assets::DataFolder(), before);
  std::filesystem::remove_all(folder);
}
BENCHMARK(WriteSaves)->Arg(1)->Arg(10)->Unit(benchmark::kMillisecond);
