#include "data/save/save_service.h"

#include <cmath>
#include <filesystem>

#include "engine/platform/application.h"
#include "framework/helper/ld_utils.h"
#include "framework/timer_service.h"
#include "story/flow/track_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

REGISTER(SaveService)
static const PerRun perRun(SaveService::saveTimeCount);

static constexpr const char* kSettingsFile = "setUp.gparam";
static constexpr const char* kNone = "无";
static constexpr std::string_view kSaveEnding = ".gsave";

void SaveService::Init() {
  PATCHABLE(SaveService::Init);
  gameData = QVConfig::ImportSaveData(QVConfig::GetSaveFileName());
  LoadSettingData();
  TimerService::Instance()->GamePause(false);  // the play speed holds from now on
  if (QVConfig::IsTouchMode()) return;
  SetScreen();
  VSync();
}

// --- Saves

bool SaveService::CheckSaveFileExist() {
  PATCHABLE(SaveService::CheckSaveFileExist);
  std::error_code ignored;
  return std::filesystem::exists(
      LDUtils::getPersistentPath() + QVConfig::GetSaveFileName() + std::string(kSaveEnding), ignored);
}

std::shared_ptr<SaveData> SaveService::GetSaveNew() {
  PATCHABLE(SaveService::GetSaveNew);
  auto save = SaveData::Create();
  save->OpenCharacter(static_cast<int>(EPlayerId::瓦德));
  return save;
}

std::shared_ptr<SaveData> SaveService::GetSave(int index) {
  PATCHABLE(SaveService::GetSave, index);
  if (index == 0) return gameData->defaultSave;
  const auto* save = gameData->saveDic.find(static_cast<std::uint32_t>(index));
  return save ? *save : nullptr;
}

std::shared_ptr<SaveData> SaveService::DefaultSave() const {
  PATCHABLE(SaveService::DefaultSave);
  return gameData->defaultSave;
}

void SaveService::SetDefaultSave(std::shared_ptr<SaveData> save) {
  PATCHABLE(SaveService::SetDefaultSave, maybe(save));
  gameData->defaultSave = std::move(save);
}

EConfirmStyle SaveService::GetConfirmStyle() {
  PATCHABLE(SaveService::GetConfirmStyle);
  return gameData->confirmStyle;
}

void SaveService::SaveDefault() {
  PATCHABLE(SaveService::SaveDefault);
  saveTimeCount = 0;
  SceneProxy* proxy = SceneProxy::Get();
  const auto save = proxy ? proxy->CopySave() : nullptr;
  const std::string mission = TrackMgr::MainMissionTip();
  if (!save || mission.empty()) return;
  const EGameMap map = save->originMapData->mapId;
  SaveFileInfo& info = save->saveInfo;
  info.id = 0;
  info.time = DateTime::Now();
  info.mapId = map;
  info.savetype = ESavetype::自动存档;
  info.packageName = QVConfig::setupConfig->GetPackageName();
  info.name = mission;
  SetDefaultSave(save);
  UIService::Instance()->OpenUI(UIName::UIAnimationSave);
  exportFlag = true;
  LogWarning("默认存档成功，" + nameOf(map));
}

bool SaveService::SaveFixed(const std::shared_ptr<SaveData>& save) {
  PATCHABLE(SaveService::SaveFixed, save);
  const std::uint32_t id = save->saveInfo.id;
  gameData->saveDic.erase(id);
  gameData->saveDic.insert(id, save);
  exportFlag = true;
  if (!SaveGameData()) return false;
  UIService::Instance()->OpenUI(UIName::UIAnimationSave);
  Log("手动游戏存档成功");
  return true;
}

bool SaveService::SaveGameData() {
  PATCHABLE(SaveService::SaveGameData);
  const auto automatic = DefaultSave();
  if (automatic && automatic->saveInfo.name.empty()) SetDefaultSave(nullptr);
  if (exportFlag) exportFlag = !QVConfig::ExportSaveData(gameData, QVConfig::GetSaveFileName());
  return !exportFlag;
}

void SaveService::ForceExportData() {
  PATCHABLE(SaveService::ForceExportData);
  SaveDefault();
  exportFlag = true;
  SaveGameData();
}

void SaveService::OnQuit() {
  PATCHABLE(SaveService::OnQuit);
  SaveGameData();
}

// --- Settings

void SaveService::LoadSettingData() {
  PATCHABLE(SaveService::LoadSettingData);
  settingData = ImportOwn<SettingData>(kSettingsFile);
  if (!settingData || settingData->version != QVConfig::settingVesion)
    settingData = SettingData::Create(QVConfig::settingVesion);
  float& speed = settingData->playSpeed;
  if (!std::isfinite(speed) || speed <= 0) speed = 1;  // time would stand still
}

void SaveService::SaveSettingData() {
  PATCHABLE(SaveService::SaveSettingData);
  const std::string path = LDUtils::getPersistentPath() + kSettingsFile;
  if (ExportRecord(settingData, path)) Log("保存设置数据：" + path);
}

void SaveService::SetScreen() {
  PATCHABLE(SaveService::SetScreen);
  if (settingData->fullScreen == application::FullScreen()) return;
  const auto resolutions = application::Resolutions();
  if (!settingData->fullScreen)
    application::SetResolution({QVConfig::screenWindowW, QVConfig::screenWindowH}, false);
  else if (!resolutions.empty())
    application::SetResolution(resolutions.back(), true);
}

void SaveService::VSync() { PATCHABLE(SaveService::VSync); }

// --- For the title's test menu

std::vector<std::string> SaveService::GetSaveEntryList() {
  PATCHABLE(SaveService::GetSaveEntryList);
  return {kNone};
}

std::vector<std::string> SaveService::GetMovieFileList() {
  PATCHABLE(SaveService::GetMovieFileList);
  return {"木头人测试"};
}

std::vector<std::string> SaveService::GetSaveFileList() {
  PATCHABLE(SaveService::GetSaveFileList);
  std::vector<std::string> names;
  std::error_code ignored;
  for (const auto& file : std::filesystem::directory_iterator(LDUtils::getPersistentPath(), ignored))
    if (file.path().extension() == kSaveEnding) names.push_back(file.path().stem());
  if (names.empty()) names.push_back(kNone);
  return names;
}

}  // namespace QV
