// What the player chose on the settings screen; at first, what a new player starts with.
#pragma once

#include "data/config/qv_config.h"

namespace QV {

struct SettingData : engine::Record {
  bool autoLockEnemy = true;
  bool showHarm = false;  // what the player's characters suffer, as numbers
  bool vSync = true;
  bool fullScreen = true;
  float dialogSpeed = 0.5f;
  float volumeBgm = 1, volumeDialog = 1, volumeEffect = 1;  // 0..2
  float playSpeed = 1;                                      // of game time while it is not paused
  bool readingFollow = false;
  bool autoDialog = false;  // dialogues go on by themselves
  int version = QVConfig::settingVesion;
  RECORD(SettingData, autoLockEnemy, showHarm, vSync, fullScreen, dialogSpeed, volumeBgm, volumeDialog,
         volumeEffect, playSpeed, readingFollow, autoDialog, version)
};

}  // namespace QV
