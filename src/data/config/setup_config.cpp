#include "data/config/setup_config.h"

#include "engine/core/patch.h"

namespace QV {

REGISTER(SetupConfig)

std::shared_ptr<SetupConfig> SetupConfig::Create() {
  PATCHABLE_STATIC(SetupConfig::Create);
  auto config = std::make_shared<SetupConfig>();
  config->showGuide = true;
  return config;
}

std::string SetupConfig::GetPackageName() const {
  PATCHABLE(SetupConfig::GetPackageName);
  return packageName;
}

}  // namespace QV
