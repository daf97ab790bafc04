#include "data/save/setting_data.h"

#include "engine/core/patch.h"

namespace QV {

REGISTER(SettingData)

std::shared_ptr<SettingData> SettingData::Create(int version) {
  PATCHABLE_STATIC(SettingData::Create, version);
  auto settings = std::make_shared<SettingData>();
  settings->autoLockEnemy = settings->vSync = settings->fullScreen = true;
  settings->dialogSpeed = 0.5f;
  settings->volumeBgm = settings->volumeDialog = settings->volumeEffect = 1;
  settings->playSpeed = 1;
  settings->version = version;
  return settings;
}

}  // namespace QV
