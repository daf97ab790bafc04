// The current room: loads and leaves rooms, and answers questions about their contents. Only one room exists at a
// time.
//
//   GameFacade::GetMapMgr()->ChangeMap(EGameMap::城镇广场);
//
// All objects of a room are below its root and are destroyed with it. Without a room, queries return nothing.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/enums/names.h"
#include "data/record_vectors.h"
#include "story/host/game_facade.h"

namespace engine {
class AudioSource;
}

namespace QV {

class Character;
class Map;
class PathEngine;
class Player;
class RoleCharacter;
struct MapResourcePoint;
struct MiniMap;
struct TempMapData;

NAMED_ENUM(GameStatus, None = 0, 正常, 战斗)

class MapMgr : public SubMgr {
 public:
  using Cells = OrderedSet<SVector3Int>;

  // --- State of the whole run
  static inline GameStatus gameStatus = {};
  static inline EMapType currentMapType = {}, lastMapType = {};
  static inline EGameMap nowMapId = {}, lastMapId = {};  // nowMapId stays set after the room is gone
  static inline EGlobalMap globalMapId = {};
  static inline EMiniMap miniMapId = {};
  static inline bool isNewMap = false;
  static inline bool MapIsValid = false;    // the room is loaded and visible
  static inline bool AllowLeaving = false;  // the player may leave a battle of the story

  // --- The room
  Ref<Object> nowMapTrans;
  Ref<Map> mapComponent;
  Ref<PathEngine> pathEngine;
  std::shared_ptr<MiniMap> miniMap;  // a plan of the level; created anew with every room

  // If the room cannot be loaded, logs it, and the player stays in the old one.
  void ChangeMap(EGameMap map, bool isRestorMap = false, std::function<void()> onLoaded = nullptr);
  void DestroyMap(EGameMap newMapId);  // None: return to the title

  // --- Returning to a saved room
  std::shared_ptr<TempMapData> lastMapData;
  std::shared_ptr<TempMapData> SaveMapData();
  // With null, the present players go to the last town.
  void RestoreMap(const std::shared_ptr<TempMapData>& tempMapData, std::function<void()> onLoaded = nullptr);
  void ReturnToLastRoom();  // the story goes on there

  // --- Characters of the room, inactive ones included
  std::vector<RoleCharacter*> GetAllRole();
  std::vector<Player*> GetAllPlayer();
  Character* FoundCharacter(int characterId);
  RoleCharacter* FoundRole(int characterId);
  Character* FoundByName(const std::string& name);
  std::vector<Object*> FoundBaZi();  // targets of the shooting range; only active ones
  static void CreateResource(const std::shared_ptr<MapResourcePoint>& point);

  // --- Limits and paths
  struct Range {
    float low = 0, high = 0;
    RECORD(Range, low, high)
  };
  Range GetMapRangeX();
  Range GetMapRangeY();
  bool IsInRange(Vec3 place);  // true in a room without boundaries
  // Returns the path to the nearest place where the role fits: a straight one or, with checkCellLine, one around
  // obstacles. Nothing when there is none.
  std::optional<std::vector<Vec3>> GetPathLine(const RoleCharacter* role, Vec3 to, bool checkCellLine);
  // Tests the colliders of the whole room. Returns the cells that they block or, with `movable`, the free ones.
  Cells FindCells(bool movable);
  void InitTileCellDic();
  const Cells* GetTileObstacle();  // null when the blocked cells are unknown
  std::unordered_map<EGameMap, Cells> mapObstacleDic;

  // --- Look and sound
  void UpdateCamera();
  void UpdateWeather();
  void UpdateMapBgm();
  void UpdateRoleShader();
  void ChangeSoundEffect(EGameMap mapId);
  void PlayMapEffect();
  void PauseMapEffect();
  void RefreshEventObstacle();
  void RefreshMapMission();

  // --- Story
  OrderedSet<std::string> mapMurmurSet, mapMurmurExpressSet;  // murmurs already played in this room
  Dictionary<std::string, std::uint32_t> furnitureDic;        // items by slot key
  float boss1HpRatio = 1;
  double bossLine3TimeStart, bossLine3TimeEnd;
  bool EnterBossRoom1OnTime();
  void SetAllowLeaving();
  void InitGameStatus();

  MapMgr();
  void OnAwake() override;

 private:
  void Init();
  void ReadFurniture();  // from the save, or the initial furniture
  std::shared_ptr<TempMapData> CreateTownData();
  template <class T, class Test>
  T* Find(Test test);
  Range mapRangeX, mapRangeY;
  std::vector<Ref<AudioSource>> mapEffectList;
  static const PerRun perRun_;
};

}  // namespace QV
