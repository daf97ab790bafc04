// The room that is being played: loads it, leaves it, and answers who and what is in it. There is one at a time.
//
//   GameFacade::GetMapMgr()->ChangeMap(EGameMap::城镇广场);
//
// Everything in a room stands below its root and goes with it. Without a room all questions are answered with nothing.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/enums/names.h"
#include "data/record_vectors.h"
#include "engine/core/patch.h"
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

  // --- The whole run's
  static inline GameStatus gameStatus = {};
  static inline EMapType currentMapType = {}, lastMapType = {};
  static inline EGameMap nowMapId = {}, lastMapId = {};  // the first also after the room is gone
  static inline EGlobalMap globalMapId = {};
  static inline EMiniMap miniMapId = {};
  static inline bool isNewMap = false;
  static inline bool MapIsValid = false;    // loaded, and the player sees it
  static inline bool AllowLeaving = false;  // a battle of the story

  // --- The room
  Ref<Object> nowMapTrans;
  Ref<Map> mapComponent;
  Ref<PathEngine> pathEngine;
  std::shared_ptr<MiniMap> miniMap;  // a plan of the level; anew with every room

  // A room that cannot be loaded is logged; the player stays in the old one, in control.
  void ChangeMap(EGameMap map, bool isRestorMap = false, std::function<void()> onLoaded = nullptr);
  void DestroyMap(EGameMap newMapId);  // None: back to the title

  // --- Coming back to where one was
  std::shared_ptr<TempMapData> lastMapData;
  std::shared_ptr<TempMapData> SaveMapData();
  // Without one, those who are here go to the last town.
  void RestoreMap(const std::shared_ptr<TempMapData>& tempMapData, std::function<void()> onLoaded = nullptr);

  // --- Who is there? Inactive ones too.
  std::vector<RoleCharacter*> GetAllRole();
  std::vector<Player*> GetAllPlayer();
  Character* FoundCharacter(int characterId);
  RoleCharacter* FoundRole(int characterId);
  Character* FoundByName(const std::string& name);
  std::vector<Object*> FoundBaZi();  // the targets of the shooting range; only active ones
  static void CreateResource(const std::shared_ptr<MapResourcePoint>& point);

  // --- Where can one go?
  struct Range {
    float low = 0, high = 0;
  };
  Range GetMapRangeX();
  Range GetMapRangeY();
  // Straight ahead or, if asked, round what is in the way, to the nearest place where the role fits. No way at all is
  // empty.
  std::optional<std::vector<Vec3>> GetPathLine(const RoleCharacter* role, Vec3 to, bool checkCellLine);
  void InitTileCellDic();
  const Cells* GetTileObstacle();  // null when nothing is known of the room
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
  OrderedSet<std::string> mapMurmurSet, mapMurmurExpressSet;  // said here already
  Dictionary<std::string, std::uint32_t> furnitureDic;        // items, by their places
  float boss1HpRatio = 1;
  double bossLine3TimeStart, bossLine3TimeEnd;
  bool EnterBossRoom1OnTime();
  void SetAllowLeaving();
  void InitGameStatus();

  MapMgr();
  void OnAwake() override;

 private:
  void Init();
  void ReadFurniture();  // of the save, or what everybody begins with
  std::shared_ptr<TempMapData> WayToTown();
  template <class T, class Test>
  T* Find(Test test);
  Range mapRangeX, mapRangeY;
  std::vector<Ref<AudioSource>> mapEffectList;
  static const PerRun perRun_;
};

}  // namespace QV
