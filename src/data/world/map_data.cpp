#include "data/world/map_data.h"

#include "data/characters/character_config.h"
#include "data/enums/maps.h"
#include "data/lookup.h"
#include "engine/core/patch.h"

namespace QV {

using data::FindBy;
using data::Lookup;
using engine::nameOf;

// --- Doors and enemies

std::string MapDoor::GetName() const { return nameOf(mapId) + "-" + nameOf(doorId); }

int MapEnemyConfig::GetAllCount() const { return static_cast<int>(movePoints.size()); }

// --- Maps

MapConfig::MapConfig(EGameMap mapId) : mapId(mapId) {}

std::shared_ptr<MapResourcePoint> MapConfig::GetResource(int characterId) const {
  return FindBy(resource.points, &MapResourcePoint::resourceId, EResouceId(characterId));
}

// --- Marks

template <class Config>
static auto RoomOf(const Config& config, EGameMap mapId) {
  return FindBy(Lookup(config.resource, EMapResourceType::地图房间),
                &Config::Marks::value_type::element_type::mapId, mapId);
}

const MapGlobalConfig::Marks* MapGlobalConfig::GetResource(EMapResourceType type) const {
  return resource.find(type);
}

std::shared_ptr<MapGlobalResource> MapGlobalConfig::GetRoomResource(EGameMap mapId) const {
  return RoomOf(*this, mapId);
}

const MapMiniConfig::Marks* MapMiniConfig::GetResource(EMapResourceType type) const {
  return resource.find(type);
}

std::shared_ptr<MapMiniResource> MapMiniConfig::GetRoomResource(EGameMap mapId) const {
  return RoomOf(*this, mapId);
}

// --- All of it

std::shared_ptr<MapDoor> MapData::GetDoor(int doorIndex) const {
  for (const auto& [id, map] : data)
    if (const auto door = map ? FindBy(map->door.doorList, &MapDoor::index, doorIndex) : nullptr) return door;
  return nullptr;
}

int MapData::GetNewDoorIndex() const {
  std::vector<std::shared_ptr<MapDoor>> doors;
  for (const auto& [id, map] : data)
    if (map) doors.insert(doors.end(), map->door.doorList.begin(), map->door.doorList.end());
  return data::FreeId(1, doors, &MapDoor::index);
}

std::shared_ptr<MapGlobalConfig> MapData::GetGlobalConfig(EGlobalMap map) const {
  return Lookup(global, map);
}

std::shared_ptr<MapMiniConfig> MapData::GetMiniConfig(EMiniMap map) const { return Lookup(mini, map); }

std::shared_ptr<MapMiniResource> MapData::GetMiniResource(EGameMap mapId) const {
  for (const auto& [id, sheet] : mini)
    if (const auto room = sheet ? sheet->GetRoomResource(mapId) : nullptr) return room;
  return nullptr;
}

}  // namespace QV
