// What the player chose on the settings screen.
#pragma once

#include "engine/types/type.h"

namespace QV {

struct SettingData : engine::Record {
  bool autoLockEnemy = false;
  bool showHarm = false;  // what the player's characters suffer, as numbers
  bool vSync = false;
  bool fullScreen = false;
  float dialogSpeed = 0;
  float volumeBgm = 0, volumeDialog = 0, volumeEffect = 0;  // 0..2
  float playSpeed = 0;                                      // of game time while it is not paused
  bool readingFollow = false;
  bool autoDialog = false;  // dialogues go on by themselves
  int version = 0;
  RECORD(SettingData, autoLockEnemy, showHarm, vSync, fullScreen, dialogSpeed, volumeBgm, volumeDialog,
         volumeEffect, playSpeed, readingFollow, autoDialog, version)

  // What a new player starts with.
  static std::shared_ptr<SettingData> Create();
};

}  // namespace QV
