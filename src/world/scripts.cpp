// What scripts reach of rooms.
#include "engine/core/reachable.h"
#include "player/player.h"
#include "story/world/scene_proxy.h"
#include "world/door_character.h"
#include "world/map.h"
#include "world/map_cell_service.h"
#include "world/map_mgr.h"
#include "world/mini_map.h"
#include "world/path_engine.h"
#include "world/resource_character.h"

namespace QV {

REACHABLE(MapMgr, gameStatus, currentMapType, lastMapType, nowMapId, lastMapId, globalMapId, miniMapId,
          isNewMap, MapIsValid, AllowLeaving, nowMapTrans, mapComponent, pathEngine, lastMapData,
          mapMurmurSet, mapMurmurExpressSet, furnitureDic, boss1HpRatio, bossLine3TimeStart, bossLine3TimeEnd,
          miniMap, mapObstacleDic, mapRangeX, mapRangeY, mapEffectList)
REACHABLE(Map, mapConfig, isRestoredMap, allowTimePeriodCount, npcSet, createTime, sceneProxy, onLoaded,
          animator)
REACHABLE(DoorCharacter, isOpen, modelGo)
REACHABLE(PathEngine, maxCellCount, obstacleSet, startCell, endCell)
REACHABLE(MapCellService, allowNextMap, log)
REACHABLE(ResourceCharacter, resourcePoint, resourcePointData, resourceStatus, beAttackedCount)
REACHABLE(ResourcePoint, resourcePointData, resourceCharacter)
REACHABLE(ObjectCharacter, modelGo)

}  // namespace QV
