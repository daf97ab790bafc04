#include "data/save/save_service.h"

#include <filesystem>

#include "data/config/qv_config.h"
#include "data/enums/players.h"
#include "engine/platform/application.h"
#include "framework/helper/record_files.h"
#include "framework/timer_service.h"

namespace QV {

REGISTER(SettingData)
static const PerRun perRun(SaveService::saveTimeCount);

static constexpr const char* kSettingsFile = "setUp.gparam";
static constexpr const char* kNone = "无";

void SaveService::OnCreate() {
  SingletonComponent::OnCreate();
  TimerService::playSpeed = [] { return Instance()->settingData->playSpeed; };
}

void SaveService::Init() {
  gameData = QVConfig::ImportSaveData(QVConfig::GetSaveFileName());
  const auto automatic = DefaultSave();
  knowsFile_ = !gameData->saveDic.empty() || (automatic && !automatic->saveInfo.name.empty());
  LoadSettingData();
  TimerService::Instance()->GamePause(false);  // applies the play speed
  if (QVConfig::IsTouchMode()) return;
  SetScreen();
  VSync();
}

// --- Saves

bool SaveService::CheckSaveFileExist() {
  std::error_code ignored;
  return std::filesystem::exists(LDUtils::getPersistentPath() + QVConfig::GetSaveFileName() + kSaveEnding,
                                 ignored);
}

std::shared_ptr<SaveData> SaveService::GetSaveNew() {
  auto save = std::make_shared<SaveData>();
  save->OpenCharacter(static_cast<int>(EPlayerId::瓦德));
  return save;
}

std::shared_ptr<SaveData> SaveService::GetSave(int index) {
  if (index == 0) return gameData->defaultSave;
  const auto* save = gameData->saveDic.find(static_cast<std::uint32_t>(index));
  return save ? *save : nullptr;
}

std::shared_ptr<SaveData> SaveService::DefaultSave() const { return gameData->defaultSave; }

void SaveService::SetDefaultSave(std::shared_ptr<SaveData> save) {
  PATCHABLE(SaveService::SetDefaultSave, maybe(save));
  gameData->defaultSave = std::move(save);
}

EConfirmStyle SaveService::GetConfirmStyle() { return gameData->confirmStyle; }

bool SaveService::SaveGameData() {
  const auto automatic = DefaultSave();
  if (automatic && automatic->saveInfo.name.empty()) SetDefaultSave(nullptr);
  if (!exportFlag) return true;
  if (!knowsFile_ && !AddLateSaves()) return false;
  if (!QVConfig::ExportSaveData(gameData, QVConfig::GetSaveFileName())) return false;
  knowsFile_ = true;
  exportFlag = false;
  return true;
}

// At the start, the file was not there. If it is now, its disk was missing, and writing would replace all its saves.
bool SaveService::AddLateSaves() {
  try {
    const auto late = QVConfig::ImportSaveData(QVConfig::GetSaveFileName());
    const auto& automatic = late->defaultSave;
    if (automatic && !automatic->saveInfo.name.empty()) late->saveDic.insert(0, automatic);
    for (const auto& [id, save] : late->saveDic)
      gameData->saveDic.insert(static_cast<std::uint32_t>(gameData->GetNewSaveId()), save);
    knowsFile_ = !late->saveDic.empty();
    return true;
  } catch (const UnreadableFile& error) {
    LogError(error.what());
    return false;
  }
}

void SaveService::ForceExportData() {
  SaveDefault();
  exportFlag = true;
  SaveGameData();
}

void SaveService::OnPause(bool paused) {
  if (paused) SaveGameData();
}
void SaveService::OnQuit() { SaveGameData(); }

// --- Settings

static std::shared_ptr<SettingData> ReadSettings() {
  const auto settings = ImportOwn<SettingData>(kSettingsFile);
  const bool isUsable = settings && settings->version == QVConfig::settingVesion;
  return isUsable ? settings : std::make_shared<SettingData>();
}

void SaveService::ChooseFirstScreen() {
  if (QVConfig::IsTouchMode()) return;
  try {
    application::SetFullScreen(ReadSettings()->fullScreen);
  } catch (const UnreadableFile&) {
    // Init meets the same error, and its caller tells the player.
  }
}

void SaveService::LoadSettingData() {
  settingData = ReadSettings();
  float& speed = settingData->playSpeed;
  // A wrong speed could stop time or make a frame endless, and no screen lets the player correct it.
  if (!(speed >= TimerService::kMinPlaySpeed && speed <= TimerService::kMaxPlaySpeed)) speed = 1;
}

bool SaveService::SaveSettingData() {
  const std::string path = LDUtils::getPersistentPath() + kSettingsFile;
  if (!ExportRecord(settingData, path)) return false;
  Log("保存设置数据：" + path);
  return true;
}

void SaveService::SetScreen() {
  if (settingData->fullScreen != application::FullScreen())
    application::SetFullScreen(settingData->fullScreen);
}

void SaveService::VSync() {}

// --- For the title's test menu

std::vector<std::string> SaveService::GetSaveEntryList() { return {kNone}; }

std::vector<std::string> SaveService::GetMovieFileList() { return {"木头人测试"}; }

std::vector<std::string> SaveService::GetSaveFileList() {
  std::vector<std::string> names;
  std::error_code ignored;
  for (const auto& file : std::filesystem::directory_iterator(LDUtils::getPersistentPath(), ignored))
    if (file.path().extension() == kSaveEnding) names.push_back(file.path().stem());
  if (names.empty()) names.push_back(kNone);
  return names;
}

}  // namespace QV
