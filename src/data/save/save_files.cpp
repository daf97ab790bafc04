// The files that hold saves.
#include "data/config/qv_config.h"
#include "data/save/game_save.h"
#include "framework/helper/record_files.h"

namespace QV {

static std::string SaveEntryPath(const std::string& fileName) {
  return LDUtils::getStreamingAssetsPath() + "Data/Save/" + fileName + kSaveEnding;
}

std::string QVConfig::GetSaveFileName() { return "完整存档"; }

std::shared_ptr<GameSave> QVConfig::ImportSaveData(const std::string& fileName) {
  const auto gameData = ImportOwn<GameSave>(fileName + kSaveEnding);
  return gameData ? gameData : std::make_shared<GameSave>();
}

bool QVConfig::ExportSaveData(const std::shared_ptr<GameSave>& gameData, const std::string& fileName) {
  return ExportRecord(gameData, LDUtils::getPersistentPath() + fileName + kSaveEnding);
}

std::shared_ptr<SaveData> QVConfig::ImportSaveEntry(const std::string& fileName) {
  return ImportRecord<SaveData>(SaveEntryPath(fileName));
}

bool QVConfig::ExportSaveEntry(const std::string& fileName, const std::shared_ptr<SaveData>& saveData) {
  return ExportRecord(saveData, SaveEntryPath(fileName));
}

}  // namespace QV
