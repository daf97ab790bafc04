#include "data/enums/rooms.h"
#include "framework/helper/record_files.h"
#include "tests/world/recorder.h"
#include "tests/world/rooms.h"
#include "world/map_cell_service.h"
#include "world/path_engine.h"

using namespace QV;

struct MapCellTest : RoomsTest {
  MapCellService& cells = *MapCellService::Instance();
  static std::size_t Count(bool movable) {
    return MapCellService::ImportCell(EGameMap::酒馆, movable)->GetData().size();
  }
};

TEST_F(MapCellTest, KeepsCellsInFiles) {
  Start();
  auto some = std::make_shared<MapCell>();
  some->data = {{3, -4, 0}, {0, 0, 0}};
  EXPECT_EQ(Count(false), 0u);  // no file yet
  EXPECT_TRUE(cells.ExportCell(EGameMap::酒馆, some, false));
  EXPECT_EQ(MapCellService::ImportCell(EGameMap::酒馆, false)->GetData(), some->data);
  EXPECT_EQ(Count(true), 0u);  // free cells have a file of their own

  const std::string file = folder + "/Data/Map/Obstacle/酒馆.gdata";
  ExportRecord(std::make_shared<MapConfig>(EGameMap::酒馆), file);  // a file of another class
  EXPECT_EQ(Count(false), 0u);
  WriteFile(folder + "/Data/Map/Movable", "in the way of the folder");
  Recorder<std::string> told("QV.UIService.ShowFloatText");
  EXPECT_FALSE(cells.ExportCell(EGameMap::酒馆, some, true));
  EXPECT_EQ(told.calls, std::vector<std::string>{"不能保存酒馆数据文件"});
}

TEST_F(MapCellTest, FindsOutWhereNobodyCanWalk) {
  PutRoom(EGameMap::酒馆, R"({"tag": "Map", "position": [2, 0], "BoxCollider": {"size": [2, 2]}})");
  Begin();
  for (const bool movable : {false, true}) {
    cells.GenerateCellData(EGameMap::酒馆, movable);
    MapMgr::MapIsValid = true;
    Frame(3);
    EXPECT_FALSE(QVConfig::generatingCellBlock);
    const PathEngine& ways = *Maps().pathEngine;
    EXPECT_TRUE(ways.obstacleSet->contains({2, 0, 0}));  // whichever file was generated
    EXPECT_FALSE(ways.obstacleSet->contains({-5, 0, 0}));
  }
  EXPECT_GT(Count(false), 3u);
  EXPECT_LT(Count(false), 16u);
  EXPECT_EQ(Count(false) + Count(true), 39u * 20);  // all cells with their centre in the room

  cells.GenerateCellData(EGameMap::工坊, false);  // there is no such room
  EXPECT_TRUE(cells.allowNextMap);
  EXPECT_FALSE(QVConfig::generatingCellBlock);
}
