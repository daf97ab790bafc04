// The player's saves and settings.
#pragma once

#include <memory>

#include "app/config/qv_config.h"
#include "data/save/setting_data.h"
#include "framework/singleton.h"

namespace QV {

class SaveService : public SingletonComponent<SaveService> {
 public:
  RECORD(SaveService)

  std::shared_ptr<SettingData> settingData = SettingData::Create(QVConfig::settingVesion);  // never null

  EConfirmStyle GetConfirmStyle();  // kept with the saves
};

}  // namespace QV
