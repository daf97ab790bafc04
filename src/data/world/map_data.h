// The maps' database, "Data/Map/map.gdata": every map with its doors, enemies and places to gather, and the
// marks on the screens that show maps. The game never changes it.
//
//   if (const auto door = QVConfig::mapData->GetDoor(4)) Arrive(door->mapId, door->bornPos.V2());
//
// It is read anew for every game: hold on to its records by std::shared_ptr.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/enums/names.h"
#include "data/record.h"
#include "data/record_vectors.h"

namespace QV {

struct DropConfig;

// --- Doors

struct MapDoor : engine::Record {
  int index = 0;  // unique among the doors of all maps
  EDoorId doorId = {};
  EGameMap mapId = {};
  int nextDoorIndex = 0;          // the door that it leads to
  SVector2 bornPos;               // position of characters that arrive through it
  EDirection bornDirection = {};  // their facing; None: lower left
  bool needKey = false;
  std::string movieExit, movieEnter;  // event scripts played on leaving through it, and after arriving at it
  std::uint32_t itemId = 0;           // the key
  EItemType itemType = {};
  ETimePeriod timePeriod = {};   // None: always open
  std::string missionRemoveTP;   // missions, "7,8": open at any time while all of them are under way
  std::string missionCond;       // missions that must be finished
  std::string missionMovie;      // played when they are not
  bool isSecondMapExit = false;  // leads to the island map, to that region
  ESecondMapType secondMapType = {};
  EMapRange mapRange = {};
  RECORD(MapDoor, index, doorId, mapId, nextDoorIndex, bornPos, bornDirection, needKey, movieExit, movieEnter,
         itemId, itemType, timePeriod, missionRemoveTP, missionCond, missionMovie, isSecondMapExit,
         secondMapType, mapRange)

  // "酒馆-酒馆门"
  std::string GetName() const;
};

struct MapDoorConfig : ClonableObject {
  std::vector<std::shared_ptr<MapDoor>> doorList;
  RECORD(MapDoorConfig, doorList)
};

// A door that another file names.
struct MapDoorSelector : engine::Record {
  int doorIndex = 0;
  EMapRange mapRange = {};
  RECORD(MapDoorSelector, doorIndex, mapRange)
};

// --- Enemies

struct MapEnemyPoint : engine::Record {
  SVector2 position;
  EEnemyId enemyId = {};  // None: no enemy appears here
  int level = 1;
  float range = 1;
  bool forbiddenNear = false;
  bool defaultBatch = false;  // comes with the first batch; the others come with the second
  RECORD(MapEnemyPoint, position, enemyId, level, range, forbiddenNear, defaultBatch)
};

struct MapEnemyRandom : engine::Record {
  EEnemyId enemyId = {};
  int weight = 1;
  RECORD(MapEnemyRandom, enemyId, weight)
};

struct MapEnemyConfig : ClonableObject {
  std::vector<MapEnemyPoint> movePoints;
  std::vector<MapEnemyRandom> randomEntries;  // these two are unused
  int randomNum = 0;
  int timeInterval = 5;  // seconds from cycle to cycle
  SVector2 battleCenter;
  float battleRange = 0;
  bool isCycle = false;
  RECORD(MapEnemyConfig, movePoints, randomEntries, randomNum, timeInterval, battleCenter, battleRange,
         isCycle)

  int GetAllCount() const;
};

// --- Places to gather, open or break

struct MapResourcePoint : ClonableObject {
  EResouceId resourceId = {};  // None: the place is ignored
  EResourceType resourceType = {};
  EResourceDirection resourceDirection = {};
  std::vector<std::shared_ptr<DropConfig>> dropConfigs;
  SVector2 position, scale{1, 1};
  float rotation = 0;  // degrees
  bool allowBroken = false;
  SVector2 posOffset;
  EBoxMaterial boxMaterial = {};
  ECollectionMaterial collectionMaterial = {};
  EBrokenMaterial brokenMaterial = {};
  EBombBarrelType bombBarrelType = {};
  ETrapType trapType = {};
  bool showRange = false, needCondition = false, needExplore = false;
  EResourceOpenType resourceOpenType{1};  // hidden at first
  EResourceShowCondition showCondition = {};
  int conditionValue = 0;
  float triggerRange = 0;
  int murmurId = 0;
  RECORD(MapResourcePoint, resourceId, resourceType, resourceDirection, dropConfigs, position, scale,
         rotation, allowBroken, posOffset, boxMaterial, collectionMaterial, brokenMaterial, bombBarrelType,
         trapType, showRange, needCondition, needExplore, resourceOpenType, showCondition, conditionValue,
         triggerRange, murmurId)
};

struct MapResourceConfig : engine::Record {
  std::vector<std::shared_ptr<MapResourcePoint>> points;
  RECORD(MapResourceConfig, points)
};

// --- Maps

struct MapConfig : engine::Record {
  EGameMap mapId = {};
  EMapType mapType = {};
  EGlobalMap globalMap = {};
  EMiniMapType miniMapType = {};
  EMiniMap miniMap = {};
  MapDoorConfig door;
  MapEnemyConfig enemy;
  MapResourceConfig resource;
  int selectedDoorItem = -1, selectedResourceItem = -1;  // the editor's
  bool leavableWhenEnemyAllDead = false;
  RECORD(MapConfig, mapId, mapType, globalMap, miniMapType, miniMap, door, enemy, resource, selectedDoorItem,
         selectedResourceItem, leavableWhenEnemyAllDead)

  MapConfig() = default;  // for reading files
  explicit MapConfig(EGameMap mapId);
  std::shared_ptr<MapResourcePoint> GetResource(int characterId) const;
};

// --- Marks on the map of the world and on the maps of rooms

struct MapGlobalResource : engine::Record {
  EMapResourceType resourceType = {};
  EGameMap mapId = {};
  SVector2 posMission;  // where the party and its missions are shown
  SVector2 posCenter;
  RECORD(MapGlobalResource, resourceType, mapId, posMission, posCenter)
};

struct MapMiniResource : engine::Record {
  EMapResourceType resourceType = {};
  std::string doorId = "新资源";  // a label
  int doorIndex = 0;              // an exit's door
  EGameMap mapId = {};
  SVector2 position;
  bool flip = false;
  bool isBossCopy = false;
  RECORD(MapMiniResource, resourceType, doorId, doorIndex, mapId, position, flip, isBossCopy)
};

// Lookups of marks return null when there is none.
struct MapGlobalConfig : engine::Record {
  using Marks = std::vector<std::shared_ptr<MapGlobalResource>>;
  EGlobalMap globalType = {};
  engine::Dictionary<EMapResourceType, Marks> resource;
  RECORD(MapGlobalConfig, globalType, resource)

  const Marks* GetResource(EMapResourceType type) const;
  std::shared_ptr<MapGlobalResource> GetRoomResource(EGameMap mapId) const;
};

struct MapMiniConfig : engine::Record {
  using Marks = std::vector<std::shared_ptr<MapMiniResource>>;
  EMiniMap miniType = {};
  engine::Dictionary<EMapResourceType, Marks> resource;
  RECORD(MapMiniConfig, miniType, resource)

  const Marks* GetResource(EMapResourceType type) const;
  std::shared_ptr<MapMiniResource> GetRoomResource(EGameMap mapId) const;
};

// A mark inside a room.
struct MapMarkPoint : engine::Record {
  std::vector<EMapMarkPointType> tags;
  RECORD(MapMarkPoint, tags)
};

// --- The whole database. Lookups return the first match, or null.

struct MapData : engine::Record {
  engine::Dictionary<EGameMap, std::shared_ptr<MapConfig>> data;
  engine::Dictionary<EGlobalMap, std::shared_ptr<MapGlobalConfig>> global;
  engine::Dictionary<EMiniMap, std::shared_ptr<MapMiniConfig>> mini;
  RECORD(MapData, data, global, mini)

  std::shared_ptr<MapDoor> GetDoor(int doorIndex) const;
  int GetNewDoorIndex() const;  // the lowest from 1 on that no door has
  std::shared_ptr<MapGlobalConfig> GetGlobalConfig(EGlobalMap map) const;
  std::shared_ptr<MapMiniConfig> GetMiniConfig(EMiniMap map) const;
  std::shared_ptr<MapMiniResource> GetMiniResource(EGameMap mapId) const;  // the mark of that room
};

}  // namespace QV
