#include "world/mini_map.h"

#include "engine/core/patch.h"
#include "framework/helper/record_files.h"

namespace QV {

REGISTER(RoomData, LevelsData, MiniMapData, MiniMap, LevelMap)
REGISTER(LevelMapView, MiniMapEditor, SecondMapTextureResource)

constexpr int kRooms = 5;
constexpr const char* kFile = "Data/minimap.gdata";

RoomData::RoomData(int id, int x, int y) : id(id), x(x), y(y) { PATCHABLE_NEW(RoomData, id, x, y); }

std::shared_ptr<MiniMap> MiniMap::Create() {
  PATCHABLE_STATIC(MiniMap::Create);
  auto map = std::make_shared<MiniMap>();
  map->Load();
  return map;
}

void MiniMap::Load() {
  PATCHABLE(MiniMap::Load);
  auto level = std::make_shared<LevelsData>();
  for (int i = 0; i < kRooms; ++i) level->rooms.push_back(std::make_shared<RoomData>(i, i, i));
  data = std::make_shared<MiniMapData>();
  data->levels.push_back(std::move(level));
}

void MiniMap::Unload() {
  PATCHABLE(MiniMap::Unload);
  data = nullptr;
}

bool MiniMap::ExportData() const {
  PATCHABLE(MiniMap::ExportData);
  return ExportRecord(data, LDUtils::getStreamingAssetsPath() + kFile);
}

std::shared_ptr<MiniMap> MiniMap::ImportMapData() {
  PATCHABLE_STATIC(MiniMap::ImportMapData);
  auto map = Create();
  map->data = ImportOr(kFile, map->data);
  return map;
}

}  // namespace QV
