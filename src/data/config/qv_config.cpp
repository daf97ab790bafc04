#include "data/config/qv_config.h"

#include "data/characters/character_config.h"
#include "data/characters/weapons.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/lookup.h"
#include "data/story/npc_data.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "data/tables/table_service.h"
#include "data/world/map_data.h"
#include "data/world/second_map_data.h"
#include "engine/assets/assets.h"
#include "engine/core/reachable.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/platform/application.h"
#include "framework/helper/device.h"
#include "framework/helper/record_files.h"

namespace QV {

REACHABLE(ScreenConfig, uiPickOnColor, uiFocusColor, uiNormalColor, uiDiableColor, uiWindowDisableColor,
          uiWindowNormalColor)

ERunningMode QVConfig::runningMode = ERunningMode::None;
bool QVConfig::isNewGame = false, QVConfig::leavingClick = false;
std::string QVConfig::flowFileName = "flow", QVConfig::missionFileName = "mission";
int QVConfig::doorTo = 0;
const ElevatorTable *QVConfig::elevatorFrom = nullptr, *QVConfig::elevatorTo = nullptr;
std::vector<int> QVConfig::trackLogList;
bool QVConfig::handlerActive = false, QVConfig::touchControlsFlag = false;
bool QVConfig::showDebug = false, QVConfig::chartEnable = false, QVConfig::pathEnable = false;
bool QVConfig::heroUndead = false, QVConfig::LogCalculationEnable = true;
bool QVConfig::edittingMap = false, QVConfig::edittingSecondMap = false, QVConfig::edittingSkill = false;
bool QVConfig::edittingNpc = false, QVConfig::generatingMap = false;
bool QVConfig::showFightingTip = true, QVConfig::allowRefreshData = true;
static const PerRun perRun(QVConfig::screenWindowW, QVConfig::screenWindowH, QVConfig::mapZ,
                           QVConfig::setupConfig, QVConfig::mapData, QVConfig::characterData,
                           QVConfig::strengthenData, QVConfig::npcData, QVConfig::secondMapData,
                           QVConfig::runningMode, QVConfig::isNewGame, QVConfig::leavingClick,
                           QVConfig::flowFileName, QVConfig::missionFileName, QVConfig::doorTo,
                           QVConfig::elevatorFrom, QVConfig::elevatorTo, QVConfig::trackLogList,
                           QVConfig::handlerActive, QVConfig::touchControlsFlag, QVConfig::showDebug,
                           QVConfig::chartEnable, QVConfig::pathEnable, QVConfig::heroUndead,
                           QVConfig::edittingMap, QVConfig::edittingSecondMap, QVConfig::edittingSkill,
                           QVConfig::edittingNpc, QVConfig::generatingMap, QVConfig::LogCalculationEnable,
                           QVConfig::showFightingTip, QVConfig::allowRefreshData);

// --- Data files

void QVConfig::Init() {
  if (!application::FullScreen()) {
    screenWindowW = static_cast<int>(ScreenSize().x);
    screenWindowH = static_cast<int>(ScreenSize().y);
  }
  ImportConfig();
}

void QVConfig::ImportConfig() {
  setupConfig = ImportOr("Data/config.gdata", std::make_shared<SetupConfig>());
  // Keeps the installed program's version: an update may replace the configuration, but not the program.
  const std::string version = ApplicationVer::ShortStringVersion();
  if (!version.empty()) setupConfig->versionId = version;
}

bool QVConfig::IsTouchMode() { return setupConfig && setupConfig->mobileMode; }

void QVConfig::InitRoleData() {
  Log("加载角色数据");
  characterData = ImportCharacterData();
}

void QVConfig::InitGameData() {
  Log("加载游戏数据");
  mapData = ImportMapData();
  strengthenData = ImportEquipStrengthenData();
  npcData = ImportNpcData();
}

void QVConfig::InitSecondMapData() {
  if (secondMapData) return;
  Log("加载小岛地图数据");
  secondMapData = ImportSecondMapData();
}

std::shared_ptr<CharacterConfig> QVConfig::ImportCharacterData() {
  auto config = ImportOr("Data/role.gdata", std::make_shared<CharacterConfig>());
  for (auto& [id, player] : config->player.data)
    if (player) player->playerLevelTables = TableService::GetPlayerLevelTable(id);
  for (auto& [id, enemy] : config->enemy.data)
    if (enemy) enemy->enemyTable = ConfigDataManager::GetDataById<EnemyTable>(id);
  return config;
}

std::shared_ptr<EquipStrengthenData> QVConfig::ImportEquipStrengthenData() {
  return ImportOr("Data/equipStrengthen.gdata", std::make_shared<EquipStrengthenData>());
}

std::shared_ptr<MapData> QVConfig::ImportMapData() {
  return ImportOr("Data/Map/map.gdata", std::make_shared<MapData>());
}

std::shared_ptr<NpcData> QVConfig::ImportNpcData() {
  return ImportOr("Data/npc.gdata", std::make_shared<NpcData>());
}

std::shared_ptr<SecondMapData> QVConfig::ImportSecondMapData() {
  return ImportOr<SecondMapData>("Data/Map/secondmap.gmap", nullptr);
}

// --- Characters

std::shared_ptr<PlayerConfigItem> QVConfig::GetPlayerConfigItem(int characterId) {
  return characterData ? data::Lookup(characterData->player.data, characterId) : nullptr;
}

const PlayerLevelTable* QVConfig::GetPlayerLevelTable(int characterId, int level) {
  const auto item = GetPlayerConfigItem(characterId);
  return item ? item->GetPlayerLevelTable(level) : nullptr;
}

std::shared_ptr<WeaponConfig> QVConfig::GetWeaponConfig(int characterId, std::uint32_t weaponItemId) {
  const auto item = GetPlayerConfigItem(characterId);
  return item ? item->GetWeaponConfig(weaponItemId) : nullptr;
}

std::shared_ptr<EnemyConfigItem> QVConfig::GetEnemyConfigItem(int characterId) {
  return characterData ? data::Lookup(characterData->enemy.data, characterId) : nullptr;
}

std::optional<EnemyTableFix> QVConfig::GetEnemyTable(int characterId, int level) {
  const auto item = GetEnemyConfigItem(characterId);
  const auto* levels = item ? ConfigDataManager::GetDataById<EnemyLevelTable>(characterId) : nullptr;
  if (!levels || !item->enemyTable) return std::nullopt;
  return EnemyTableFix(*item->enemyTable, *levels, level);
}

// --- Names

namespace {

std::string ChapterName(int number, int global) {
  if (number == 0) return "序章";
  if (number == global) return "全局";
  return "第" + std::to_string(number) + "章";
}

int GroupOf(int id, int size) { return static_cast<int>(std::floor(static_cast<double>(id) / size)); }

// perDevice: there is a picture each for touch, pad, and keyboard with mouse.
struct GuidePicture {
  const char* name;
  bool perDevice;
};
const Dictionary<EGameGuide, GuidePicture> kGuidePictures{
    {EGameGuide::移动交互, {"移动&交互", true}}, {EGameGuide::攻击闪避, {"攻击&闪避", true}},
    {EGameGuide::迪鲁对话, {"迪鲁对话", true}},  {EGameGuide::按键操作, {"按键教程", true}},
    {EGameGuide::迪鲁战斗, {"迪鲁战斗", true}},  {EGameGuide::迪鲁抱头蹲防, {"迪鲁抱头蹲防", true}},
    {EGameGuide::性格, {"性格", false}},         {EGameGuide::道具, {"道具", true}},
    {EGameGuide::狙击, {"狙击", true}},          {EGameGuide::炼金, {"炼金", false}},
    {EGameGuide::料理, {"料理", true}},          {EGameGuide::强化, {"强化", false}},
    {EGameGuide::升级, {"升级", false}},         {EGameGuide::时停, {"时停", true}},
    {EGameGuide::零食, {"零食", true}}};

}  // namespace

std::string QVConfig::GetMissionFileName(int groupId) {
  return ChapterName(GroupOf(groupId, missionGroupIdRang), 99);
}

std::string QVConfig::GetFlowFileName(int flowId) { return ChapterName(GroupOf(flowId, flowGroupIdRang), 9); }

std::string QVConfig::GetGuideTexturePath(EGameGuide eGameGuide) {
  const GuidePicture* picture = kGuidePictures.find(eGameGuide);
  if (!picture || (eGameGuide == EGameGuide::移动交互 && IsTouchMode())) return {};
  const char* device = IsTouchMode() ? "-触控" : handlerActive ? "-手柄" : "-键鼠";
  return std::string("Texture\\教程\\") + picture->name + (picture->perDevice ? device : "") + ".png";
}

// --- Places and sizes

Vec3 QVConfig::ChangeScreenWordPos(Vec3 screenPos) {
  const Camera* camera = Camera::Main();
  const Vec3 world = camera ? camera->ScreenToWorld({screenPos.x, screenPos.y, mapZ}) : Vec3();
  return {world.x, world.y, mapZ};
}

Vec3 QVConfig::GetMouseWordPos() { return ChangeScreenWordPos(input::MousePosition()); }

Vec3 QVConfig::GetTouchWordPos() {
  const auto touches = input::Touches();
  return ChangeScreenWordPos(touches.empty() ? Vec2() : touches[0].position);
}

Vec2 QVConfig::GetHitRangeByRadius(float hitRadius) {
  return {hitRadius * 1.5f, hitRadius * 1.5f / ovalLWTextureRatio};
}

// --- Switches

bool QVConfig::AllowAIPolicy() { return !edittingSkill && !edittingMap; }

}  // namespace QV
