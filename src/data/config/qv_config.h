// The game's global settings, state and data files. The constants are in the headers included below; include only those
// where they are enough.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/config/screen_config.h"
#include "data/config/setup_config.h"
#include "data/enums/number_ranges.h"
#include "framework/geometry/map_plane.h"
#include "framework/names.h"

struct ElevatorTable;
struct EnemyTableFix;
struct ItemTable;
struct PlayerLevelTable;

namespace engine {
class Texture;
}

namespace QV {

enum class EGameGuide : std::int32_t;
struct CharacterConfig;
struct EnemyConfigItem;
struct EquipStrengthenData;
struct GameSave;
struct MapData;
struct NpcData;
struct PlayerConfigItem;
struct SaveData;
struct SecondMapData;
struct WeaponConfig;

class QVConfig : public StateRanges, public StoryRanges, public MapPlane, public ScreenConfig {
 public:
  static constexpr float FrameRate = 12;  // frames per second of animations
  static constexpr float cameraDeg = 40;
  static constexpr float ItemCollectRange = 4;
  static constexpr float diruHpLevelYellow = 0.6f, diruHpLevelRed = 0.2f;  // of the partner's life
  static constexpr float chuXingRate = 0.5f;  // share of its life that an enemy loses in an execution
  static constexpr float AttackDetectTme = 0.25f, WeatherTime = 3;
  static constexpr int saveTime = 600;  // seconds between automatic saves
  static constexpr int settingVesion = 1;

  // Tags of colliders
  using Tags = std::vector<std::string>;
  static inline const Tags blockTagMapAI{"Map", "Stair", "GroundThorn"};
  static inline const Tags blockTagMap{"Map"};
  static inline const Tags blockTagRole{"Player", "Enemy"};
  static inline const Tags blockTagAll{"Map", "Player", "Enemy"};
  static inline const Tags triggerTagIgnore{"Stair", "GroundThorn"};  // triggers, but solid for casts

  // --- Global state. Where a source file is named, it defines the variables below. Add nothing that only one part of
  // the game needs.
  // Story
  static ERunningMode runningMode;
  static bool isNewGame;
  static std::string flowFileName, missionFileName;
  static bool leavingClick;
  static int doorTo;                                      // target of RelocateDoor
  static const ElevatorTable *elevatorFrom, *elevatorTo;  // stops of the current ride
  static std::vector<int> trackLogList;
  // story/dialogue/dialogue_mgr.cpp
  static bool IsInReadingDialog;
  // player/player_service.cpp
  static bool stopTimeSign, stopTimeForce, stopTimeExtra;
  static bool cameraTimeStopLock;
  static bool chatSign;  // the partner wants to talk
  // fx/scene_camera_mgr.cpp
  static bool cameraLock;
  static float miniCameraZ;
  // Input
  static bool handlerActive;      // a pad was used last
  static bool touchControlsFlag;  // touch controls are on screen
  // For scripts; the game reads neither
  static bool showFightingTip, allowRefreshData;
  // For developers
  static bool showDebug, chartEnable, pathEnable, heroUndead;
  static bool edittingMap, edittingSecondMap, edittingSkill, edittingNpc, generatingMap;
  static bool LogCalculationEnable;
  // world/map_cell_service.cpp
  static bool generatingCellBlock;
  // story/npc/npc_info.cpp
  static std::vector<std::string> logNpcPosVary;

  // --- Data files
  static inline std::shared_ptr<SetupConfig> setupConfig;  // never null after Init
  static inline std::shared_ptr<MapData> mapData;
  static inline std::shared_ptr<CharacterConfig> characterData;
  static inline std::shared_ptr<EquipStrengthenData> strengthenData;
  static inline std::shared_ptr<NpcData> npcData;
  static inline std::shared_ptr<SecondMapData> secondMapData;

  static inline int screenWindowW = 1600, screenWindowH = 900;  // pixels of the window at the start; for scripts

  static void Init();  // called first: reads setupConfig
  static void ImportConfig();
  static bool IsTouchMode();
  static void InitRoleData();       // called when the title is reached
  static void InitGameData();       // called at the start of every game
  static void InitSecondMapData();  // does nothing when it is loaded
  // These read their files anew. A missing or damaged file gives empty data; for the island maps, null.
  static std::shared_ptr<CharacterConfig> ImportCharacterData();  // needs the tables
  static std::shared_ptr<EquipStrengthenData> ImportEquipStrengthenData();
  static std::shared_ptr<MapData> ImportMapData();
  static std::shared_ptr<NpcData> ImportNpcData();
  static std::shared_ptr<SecondMapData> ImportSecondMapData();

  // --- Characters. Null when there is none.
  static std::shared_ptr<PlayerConfigItem> GetPlayerConfigItem(int characterId);
  static const PlayerLevelTable* GetPlayerLevelTable(int characterId, int level);
  static std::shared_ptr<WeaponConfig> GetWeaponConfig(int characterId, std::uint32_t weaponItemId);
  static std::shared_ptr<EnemyConfigItem> GetEnemyConfigItem(int characterId);
  static std::optional<EnemyTableFix> GetEnemyTable(int characterId, int level);

  // --- Saves
  // Returns the name of the player's save file; like all names here, without ".gsave".
  static std::string GetSaveFileName();
  // Returns an empty save when there is no file. A damaged file is renamed and replaced by an empty save.
  static std::shared_ptr<GameSave> ImportSaveData(const std::string& fileName);
  static bool ExportSaveData(const std::shared_ptr<GameSave>& gameData, const std::string& fileName);
  // Single saves that ship with the game. Reading throws when there is none.
  static std::shared_ptr<SaveData> ImportSaveEntry(const std::string& fileName);
  static bool ExportSaveEntry(const std::string& fileName, const std::shared_ptr<SaveData>& saveData);

  // --- Names
  static std::string GetMissionFileName(int groupId);
  static std::string GetFlowFileName(int flowId);
  // Returns the item's icon. `itemTable` is optional.
  static std::shared_ptr<Texture> GetItemTexture(std::uint32_t itemId, const ItemTable* itemTable = nullptr);
  // Returns the lesson's picture for the device in use; empty when there is none.
  static std::string GetGuideTexturePath(EGameGuide eGameGuide);

  // --- Places and sizes on the map's plane
  static Vec3 ChangeScreenWordPos(Vec3 screenPos);
  static Vec3 GetMouseWordPos();
  static Vec3 GetTouchWordPos();  // of the first finger
  static Vec2 GetHitRangeByRadius(float hitRadius);

  static bool AllowAIPolicy();  // false while an editor is open
  // Moves the hero there, for developers (app/diagnostics/console_commands.cpp).
  static void RelocateDoor(int doorIndex);
};

}  // namespace QV
