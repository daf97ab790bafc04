// What scripts reach of rooms.
#include "engine/core/reachable.h"
#include "player/player.h"
#include "world/door_character.h"
#include "world/map.h"
#include "world/map_cell_service.h"
#include "world/map_mgr.h"
#include "world/path_engine.h"

namespace QV {

REACHABLE(MapMgr, gameStatus, currentMapType, lastMapType, nowMapId, lastMapId, globalMapId, miniMapId,
          isNewMap, MapIsValid, AllowLeaving, nowMapTrans, mapComponent, pathEngine, lastMapData,
          mapMurmurSet, mapMurmurExpressSet, furnitureDic, boss1HpRatio, bossLine3TimeStart, bossLine3TimeEnd)
REACHABLE(Map, mapConfig, isRestoredMap, allowTimePeriodCount, npcSet)
REACHABLE(DoorCharacter, isOpen, modelGo)
REACHABLE(PathEngine, maxCellCount)
REACHABLE(MapCellService, allowNextMap, log)

}  // namespace QV
