/*
 * Checks how game data files are loaded and how the places of an NPC are chosen. The fixture
 * points the asset folders at a temporary directory and collects log messages, so a test can write
 * broken files there and count the complaints; afterwards it restores the folders. The second test
 * builds its places in memory, switches them by id and reads the outcome back by map and by period
 * of the day.
 */
#include <filesystem>

#include "data/config/qv_config.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "data/record.h"
#include "data/story/npc_data.h"
#include "data/world/map_data.h"
#include "data/world/second_map_data.h"
#include "engine/assets/assets.h"

using namespace QV;
using testing::ElementsAre;

struct GameData : testing::Test {
  const std::string folder = testing::TempDir() + "game_data";
  const std::string data = assets::DataFolder(), save = assets::SaveFolder();
  std::vector<std::string> log;
  Token token = LogWritten().Add([this](const LogEntry& entry) {
    if (!entry.message.starts_with("读取文件流")) log.push_back(entry.message);
  });
  GameData() { assets::SetFolders(folder, folder + "/save"); }
  ~GameData() override {
    token.Remove();
    assets::SetFolders(data, save);
    std::filesystem::remove_all(folder);
  }
};

TEST_F(GameData, DamagedFilesGiveEmptyDataAndOneLine) {
  const std::string maps = data::WriteRecord(std::make_shared<MapData>());
  // Three kinds of damage: nothing at all, the first half of a good file, and a complete record of
  // another class.
  for (const std::string& bytes :
       {std::string(), maps.substr(0, maps.size() / 2), data::WriteRecord(std::make_shared<MapConfig>())}) {
    for (const char* file : {"Data/Map/map.gdata", "Data/npc.gdata", "Data/Map/secondmap.gmap"})
      WriteFile(folder + "/" + file, bytes);
    log.clear();
    EXPECT_TRUE(QVConfig::ImportMapData() && QVConfig::ImportMapData()->data.empty());
    EXPECT_EQ(log.size(), 2u);
    EXPECT_TRUE(QVConfig::ImportNpcData() && QVConfig::ImportNpcData()->data.empty());
    EXPECT_FALSE(QVConfig::ImportSecondMapData());
    // Two imports of the map file gave two lines; two of the NPC file and one of the second map
    // bring the total to 5.
    EXPECT_EQ(log.size(), 5u);
  }
  QVConfig::InitSecondMapData();
  EXPECT_FALSE(QVConfig::secondMapData);
  WriteFile(folder + "/Data/Map/secondmap.gmap", data::WriteRecord(std::make_shared<SecondMapData>()));
  QVConfig::InitSecondMapData();
  EXPECT_TRUE(QVConfig::secondMapData);
}

TEST_F(GameData, PeopleAreWhereTheirPlacesSay) {
  const auto places = std::make_shared<NpcConfig>();
  const auto add = [&](int id, EGameMap map, ETimePeriod period, bool isDefault) {
    const auto place = std::make_shared<NpcPosition>();
    place->characterId = 101;
    place->id = id;
    place->mapId = map;
    place->timePeriod = period;
    place->isDefault = isDefault;
    places->pos.push_back(place);
  };
  add(3, EGameMap::城镇广场, ETimePeriod::白天, true);
  add(5, EGameMap::酒馆, ETimePeriod::白天, true);
  add(1, EGameMap::码头, ETimePeriod::夜晚, false);
  // Ids 3, 5 and 1 are taken, so 2 is the lowest one free.
  EXPECT_EQ(places->GetNewId(), 2);

  const auto info = std::make_shared<NpcInfo>(101);
  info->AddSetting(3);  // the NPC has no places yet
  EXPECT_TRUE(info->currentPosDic.empty());
  info->npcConfig = places;
  info->InitDefaultPos();
  info->AddSetting(1);
  // Places 3 and 5 are both defaults for the same period; the later one takes over, so the first
  // is no longer found.
  EXPECT_FALSE(info->GetCurrentMapPos(EGameMap::城镇广场, ETimePeriod::白天));
  EXPECT_EQ(info->GetCurrentNpcPos(ETimePeriod::白天), places->pos[1]);
  EXPECT_EQ(info->GetCurrentMapPos(EGameMap::码头, ETimePeriod::夜晚), places->pos[2]);
  info->RemoveSetting(ETimePeriod::白天);
  // Nothing is left to remove here, and the log below has no second line for it.
  info->RemoveSetting(ETimePeriod::白天);
  info->ClearSetting();
  EXPECT_THAT(QVConfig::logNpcPosVary,
              ElementsAre("老头新增位置点：城镇广场-白天-默认-3", "老头新增位置点：酒馆-白天-默认-5",
                          "------加载老头默认位置------", "老头新增位置点：码头-夜晚-可选-1",
                          "老头移除位置点：酒馆-白天-默认-5", "老头删除所有位置点"));
}
