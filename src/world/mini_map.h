// A plan of a level: rooms on a grid, with marked points. The game creates one with every room. The minimap's screen
// receives one, but shows the room itself. Tools may write one to "Data/minimap.gdata".
#pragma once

#include "data/world/map_data.h"
#include "engine/core/object.h"
#include "engine/graphics/texture.h"
#include "framework/names.h"

namespace QV {

struct RoomData : engine::Record {
  std::vector<std::shared_ptr<MapMarkPoint>> points;
  int id = 0;
  int x = 0, y = 0;  // column and row in the grid
  int exploreTimes = 0;
  RECORD(RoomData, points, id, x, y, exploreTimes)

  RoomData() = default;  // needed for reading files
  explicit RoomData(int id, int x = 0, int y = 0);
};

struct LevelsData : engine::Record {
  std::vector<std::shared_ptr<RoomData>> rooms;
  int id = 0;
  int borderID = 0, backgroundID = 0;  // ids of pictures
  RECORD(LevelsData, rooms, id, borderID, backgroundID)
};

struct MiniMapData : engine::Record {
  std::vector<std::shared_ptr<LevelsData>> levels;
  RECORD(MiniMapData, levels)
};

struct MiniMap : engine::Record {
  std::shared_ptr<MiniMapData> data;
  RECORD(MiniMap, data)

  static std::shared_ptr<MiniMap> Create();  // creates a plan and calls Load()
  void Load();                               // fills in one level of five rooms on a diagonal
  void Unload();

  bool ExportData() const;  // false, and logged, when writing fails; an older file is kept then
  // Reads the plan that a tool wrote. Without one, logs it and returns the plan of Load().
  static std::shared_ptr<MiniMap> ImportMapData();
};

// --- Data that tools store on objects of a scene

struct LevelMap : engine::Record {
  std::vector<std::shared_ptr<Texture>> maps;
  std::vector<Vec3> point;
  std::vector<int> mapid;
  float levelsize = 1;
  RECORD(LevelMap, maps, point, mapid, levelsize)
};

class LevelMapView : public Component {
 public:
  LevelMap map;
  RECORD(LevelMapView, map)
};

class MiniMapEditor : public Component {
 public:
  std::vector<LevelMap> levels;
  float alllevelsize = 1;
  RECORD(MiniMapEditor, levels, alllevelsize)
};

// The pictures for the numbers in the data of island maps.
class SecondMapTextureResource : public Component {
 public:
  std::vector<std::shared_ptr<Texture>> cloudMasks, NodeIcos, LineIcos;
  RECORD(SecondMapTextureResource, cloudMasks, NodeIcos, LineIcos)
};

}  // namespace QV
