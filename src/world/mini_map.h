// A plan of a level: rooms on a grid, with marked points. The game makes one with every room and hands one to the
// minimap's screen, which shows the room itself instead. Tools may write one to "Data/minimap.gdata".
#pragma once

#include "data/world/map_data.h"
#include "engine/core/object.h"
#include "engine/graphics/texture.h"
#include "framework/names.h"

namespace QV {

struct RoomData : engine::Record {
  std::vector<std::shared_ptr<MapMarkPoint>> points;
  int id = 0;
  int x = 0, y = 0;  // column and row
  int exploreTimes = 0;
  RECORD(RoomData, points, id, x, y, exploreTimes)

  RoomData() = default;  // files are read without the other one
  explicit RoomData(int id, int x = 0, int y = 0);
};

struct LevelsData : engine::Record {
  std::vector<std::shared_ptr<RoomData>> rooms;
  int id = 0;
  int borderID = 0, backgroundID = 0;  // pictures
  RECORD(LevelsData, rooms, id, borderID, backgroundID)
};

struct MiniMapData : engine::Record {
  std::vector<std::shared_ptr<LevelsData>> levels;
  RECORD(MiniMapData, levels)
};

struct MiniMap : engine::Record {
  std::shared_ptr<MiniMapData> data;
  RECORD(MiniMap, data)

  static std::shared_ptr<MiniMap> Create();  // loaded
  void Load();                               // one level of five rooms, corner to corner
  void Unload();

  bool ExportData() const;  // false, logged, when that failed; an older file stays as it is
  // What a tool wrote; without it, logged, the one that Load makes.
  static std::shared_ptr<MiniMap> ImportMapData();
};

// --- What tools keep on the objects of a scene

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

// The pictures that an island map's numbers stand for.
class SecondMapTextureResource : public Component {
 public:
  std::vector<std::shared_ptr<Texture>> cloudMasks, NodeIcos, LineIcos;
  RECORD(SecondMapTextureResource, cloudMasks, NodeIcos, LineIcos)
};

}  // namespace QV
