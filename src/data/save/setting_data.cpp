#include "data/save/setting_data.h"

#include "data/config/qv_config.h"
#include "engine/core/patch.h"

namespace QV {

REGISTER(SettingData)

std::shared_ptr<SettingData> SettingData::Create() {
  PATCHABLE_STATIC(SettingData::Create);
  auto settings = std::make_shared<SettingData>();
  settings->autoLockEnemy = settings->vSync = settings->fullScreen = true;
  settings->dialogSpeed = 0.5f;
  settings->volumeBgm = settings->volumeDialog = settings->volumeEffect = 1;
  settings->playSpeed = 1;
  settings->version = QVConfig::settingVesion;
  return settings;
}

}  // namespace QV
