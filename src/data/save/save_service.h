// The player's saves and settings, each kept in a file of its own.
//
// A save, automatic or not, changes the memory and is written at once: see story/world/data_services.cpp. What could
// not be written is tried again when the map is left and when the game quits.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/save/game_save.h"
#include "data/save/setting_data.h"
#include "framework/singleton.h"

namespace QV {

class SaveService : public SingletonComponent<SaveService> {
 public:
  RECORD(SaveService)

  std::shared_ptr<GameSave> gameData = std::make_shared<GameSave>();           // never null
  std::shared_ptr<SettingData> settingData = std::make_shared<SettingData>();  // never null
  bool exportFlag = false;                // a save was made that is not in the file yet
  static inline float saveTimeCount = 0;  // seconds since the last automatic save

  void OnCreate() override;
  // Reads both files, and takes the screen mode from the settings. Damaged files are set aside. Throws
  // UnreadableFile when one cannot be read now.
  void Init();

  // --- Saves
  bool CheckSaveFileExist();
  std::shared_ptr<SaveData> GetSaveNew();        // what a new game starts with
  std::shared_ptr<SaveData> GetSave(int index);  // 0 is the automatic one; null when there is none
  std::shared_ptr<SaveData> DefaultSave() const;
  void SetDefaultSave(std::shared_ptr<SaveData> save);
  EConfirmStyle GetConfirmStyle();  // kept with the saves

  // The automatic save. Without a main mission it has no name, and the one before stays.
  void SaveDefault();
  // A manual one, whose header is filled. False when it could not be written; it is kept for the next writing.
  bool SaveFixed(const std::shared_ptr<SaveData>& save);
  // Writes the file when something new was saved. False, logged, when that fails.
  bool SaveGameData();
  void ForceExportData();  // saves automatically, and writes
  void OnQuit() override;

  // --- Settings
  void LoadSettingData();
  bool SaveSettingData();  // false, logged, when that fails
  void SetScreen();        // full screen or a window, as the settings say
  void VSync();            // the loop keeps its own pace

  // --- For the title's test menu
  std::vector<std::string> GetSaveEntryList();
  std::vector<std::string> GetMovieFileList();
  std::vector<std::string> GetSaveFileList();
};

}  // namespace QV
