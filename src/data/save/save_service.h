// The player's saves and settings, each kept in a file of its own.
//
// Every save is written at once: see story/world/data_services.cpp. A failed write is repeated when the map is left and
// when the game quits or goes to the background.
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
  bool exportFlag = false;                                                     // a save is not written yet
  static inline float saveTimeCount = 0;  // seconds since the last automatic save

  void OnCreate() override;
  // Reads both files and applies the screen mode. Damaged files are renamed. Throws UnreadableFile when a file cannot
  // be read at the moment.
  void Init();

  // --- Saves
  bool CheckSaveFileExist();
  std::shared_ptr<SaveData> GetSaveNew();        // the state in which a new game starts
  std::shared_ptr<SaveData> GetSave(int index);  // 0 is the automatic one; null when there is none
  std::shared_ptr<SaveData> DefaultSave() const;
  void SetDefaultSave(std::shared_ptr<SaveData> save);
  EConfirmStyle GetConfirmStyle();  // kept with the saves

  // Makes the automatic save, unless event scripts are still to run. Without a main mission, the previous one stays.
  void SaveDefault();
  // Stores a manual save, whose saveInfo must be filled. Returns false when writing fails; the next write includes it.
  bool SaveFixed(const std::shared_ptr<SaveData>& save);
  // Writes the file if a save is not written yet. Returns false, logged, when that fails.
  bool SaveGameData();
  void ForceExportData();              // makes the automatic save and writes the file
  void OnPause(bool paused) override;  // a phone ends programs in the background without a word
  void OnQuit() override;

  // --- Settings
  static void ChooseFirstScreen();  // applies the setting for full screen before the window opens
  void LoadSettingData();
  bool SaveSettingData();  // false, logged, when that fails
  void SetScreen();        // applies the setting for full screen
  void VSync();            // does nothing: the game loop keeps its own pace

  // --- For the title's test menu
  std::vector<std::string> GetSaveEntryList();
  std::vector<std::string> GetMovieFileList();
  std::vector<std::string> GetSaveFileList();

 private:
  bool AddLateSaves();

  bool knowsFile_ = false;  // gameData contains the saves of the file
};
extern template class SingletonComponent<SaveService>;

}  // namespace QV
