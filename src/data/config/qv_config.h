// The game's switchboard: constants that everybody shares, switches that it flips while it runs, and what was
// read from the data files.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/config/setup_config.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "engine/core/run.h"
#include "engine/math/vector.h"
#include "framework/names.h"

struct ElevatorTable;
struct EnemyTableFix;
struct ItemTable;
struct PlayerLevelTable;

namespace engine {
class Texture;
}

namespace QV {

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

class QVConfig {
 public:
  // --- Screen and cameras
  static constexpr int screenFullW = 1920, screenFullH = 1080;  // what layouts count in
  static inline int screenWindowW = 1600, screenWindowH = 900;
  static constexpr float FrameRate = 12;  // of animations: frames / FrameRate is seconds
  static constexpr float cameraDeg = 40;
  static inline float mapZ = 0;  // where the map's plane is
  static inline float miniCameraZ = 0;

  // --- Ranges
  static constexpr float ovalLWTextureRatio = 1.5f, ovalLWColliderRatio = 1.35f;  // length to width
  static constexpr float range2spiteRatio = 0.462f;  // radius to size of its picture
  static constexpr float ItemCollectRange = 4;
  using Tags = std::vector<std::string>;
  static inline const Tags blockTagMapAI{"Map", "Stair", "GroundThorn"};
  static inline const Tags blockTagMap{"Map"};
  static inline const Tags blockTagRole{"Player", "Enemy"};
  static inline const Tags blockTagAll{"Map", "Player", "Enemy"};
  static inline const Tags triggerTagIgnore{"Stair", "GroundThorn"};  // triggers, but solid for casts

  // --- Numbers of states: a range begins after its first number and ends with its last
  static constexpr int commonSkillStart = 40, commonSkillActiveEnd = 60, commonSkillPassiveEnd = 80;
  static constexpr int commonStateEnd = 100;
  static constexpr int roleSkillStart = 200, roleSkillActiveEnd = 300, roleSkillPassiveEnd = 400;

  // --- Story
  static inline ERunningMode runningMode = ERunningMode::None;
  static inline bool isNewGame = false;
  static inline std::string flowFileName = "flow", missionFileName = "mission";
  static constexpr int flowGroupIdRang = kFlowsPerChapter, flowIdRang = kTasksPerFlow;
  static constexpr int missionGroupIdRang = kGroupsPerChapter, missionIdRang = kMissionsPerGroup;
  static inline bool IsInReadingDialog = false;
  static inline bool leavingClick = false;
  static inline bool showFightingTip = true;
  static constexpr int saveTime = 600;  // seconds between automatic saves
  static constexpr int settingVesion = 1;

  // --- Doors and elevators on the way
  static inline int doorTo = 0;
  static inline const ElevatorTable *elevatorFrom = nullptr, *elevatorTo = nullptr;

  // --- Input
  static inline bool handlerActive = false;      // a pad was used last
  static inline bool touchControlsFlag = false;  // touch controls are on screen
  static constexpr float JoystickThreashold = 0.3f, CrossThreashold = 0.15f, TriggerThreashold = 0.25f;
  static constexpr int JoystickCrossCount = 8;  // updates until a held stick steps again

  // --- Fighting
  static inline bool stopTimeSign = false, stopTimeForce = false, stopTimeExtra = false;
  static inline bool cameraTimeStopLock = false, cameraLock = false;
  static inline bool chatSign = false;  // the partner wants to talk
  static constexpr float diruHpLevelYellow = 0.6f;
  static constexpr float chuXingRate = 0.5f;  // of its life an execution takes from an enemy

  // --- Looks of screens
  static constexpr float uiFocusScale = 1.03f, tabFocusScale = 1.1f, uiScaleTime = 0.15f, uiFocusAlpha = 0.8f;
  static constexpr Color uiNormalColor{1, 1, 1, 1}, uiPickOnColor{1, 1, 1, 1};
  static constexpr Color uiFocusColor{1, 1, 1, uiFocusAlpha}, uiDiableColor{0.4f, 0.4f, 0.4f, 1};
  static constexpr Color uiWindowDisableColor{246 / 255.0f, 71 / 255.0f, 86 / 255.0f, 1};
  static constexpr Color uiWindowNormalColor{82 / 255.0f, 82 / 255.0f, 82 / 255.0f, 1};

  // --- For developers
  static inline bool showDebug = false, chartEnable = false, pathEnable = false, LogCalculationEnable = true;
  static inline bool heroUndead = false;
  static inline bool edittingMap = false, edittingSecondMap = false, generatingCellBlock = false;
  static inline bool edittingSkill = false, edittingNpc = false;
  static inline std::vector<std::string> logNpcPosVary;

  // --- Data files
  static inline std::shared_ptr<SetupConfig> setupConfig;  // never null after Init
  static inline std::shared_ptr<MapData> mapData;
  static inline std::shared_ptr<CharacterConfig> characterData;
  static inline std::shared_ptr<EquipStrengthenData> strengthenData;
  static inline std::shared_ptr<NpcData> npcData;
  static inline std::shared_ptr<SecondMapData> secondMapData;

  static void Init();  // first of all: the window's size and the setup configuration
  static void ImportConfig();
  static bool IsTouchMode();
  static void InitRoleData();       // when the title is reached
  static void InitGameData();       // at the start of every game
  static void InitSecondMapData();  // unless it is there
  // From the files, anew. Without a sound one: empty data, and no island maps at all.
  static std::shared_ptr<CharacterConfig> ImportCharacterData();  // after the tables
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
  static std::string GetSaveFileName();  // of the player's, without ".gsave"; so are all of these
  // An empty one when there is none. A damaged one keeps its content under another name.
  static std::shared_ptr<GameSave> ImportSaveData(const std::string& fileName);
  static bool ExportSaveData(const std::shared_ptr<GameSave>& gameData, const std::string& fileName);
  // Single saves that ship with the game. Reading throws when there is none.
  static std::shared_ptr<SaveData> ImportSaveEntry(const std::string& fileName);
  static bool ExportSaveEntry(const std::string& fileName, const std::shared_ptr<SaveData>& saveData);

  // --- Names
  static std::string GetMissionFileName(int groupId);
  static std::string GetFlowFileName(int flowId);
  // The icon of the item; the row may be left out.
  static std::shared_ptr<Texture> GetItemTexture(std::uint32_t itemId, const ItemTable* itemTable = nullptr);
  // The picture of the lesson for the device in use; empty when there is none.
  static std::string GetGuideTexturePath(EGameGuide eGameGuide);

  // --- Places and sizes on the map's plane
  static Vec3 ChangeScreenWordPos(Vec3 screenPos);
  static Vec3 GetMouseWordPos();
  static Vec3 GetTouchWordPos();  // of the first finger
  static Vec2 GetHitRangeByRadius(float hitRadius);

  static bool AllowAIPolicy();              // not while an editor is at work
  static void RelocateDoor(int doorIndex);  // a jump, for developers

 private:
  static const PerRun perRun_;
};

}  // namespace QV
