#include "world/mini_map.h"

#include "framework/helper/record_files.h"

namespace QV {

constexpr int kRooms = 5;
constexpr const char* kFile = "Data/minimap.gdata";

RoomData::RoomData(int id, int x, int y) : id(id), x(x), y(y) {}

std::shared_ptr<MiniMap> MiniMap::Create() {
  auto map = std::make_shared<MiniMap>();
  map->Load();
  return map;
}

void MiniMap::Load() {
  auto level = std::make_shared<LevelsData>();
  for (int i = 0; i < kRooms; ++i) level->rooms.push_back(std::make_shared<RoomData>(i, i, i));
  data = std::make_shared<MiniMapData>();
  data->levels.push_back(std::move(level));
}

void MiniMap::Unload() { data = nullptr; }

bool MiniMap::ExportData() const { return ExportRecord(data, LDUtils::getStreamingAssetsPath() + kFile); }

std::shared_ptr<MiniMap> MiniMap::ImportMapData() {
  auto map = Create();
  map->data = ImportOr(kFile, map->data);
  return map;
}

}  // namespace QV
