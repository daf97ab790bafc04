// The player's settings, with the defaults for a new player. A setting that an older file lacks is false or 0: name it
// so that this is right (noShake), or raise QVConfig::settingVesion, which resets all settings.
#pragma once

#include "data/config/qv_config.h"

namespace QV {

struct SettingData : engine::Record {
  bool autoLockEnemy = true;
  bool showHarm = false;  // shows harm to the player's characters as numbers
  bool vSync = true;
  bool fullScreen = true;
  float dialogSpeed = 0.5f;
  float volumeBgm = 1, volumeDialog = 1, volumeEffect = 1;  // 0..2
  float playSpeed = 1;                                      // factor for game time
  bool readingFollow = false;
  bool autoDialog = false;  // dialogues advance by themselves
  int version = QVConfig::settingVesion;
  RECORD(SettingData, autoLockEnemy, showHarm, vSync, fullScreen, dialogSpeed, volumeBgm, volumeDialog,
         volumeEffect, playSpeed, readingFollow, autoDialog, version)
};

}  // namespace QV
