/*
 * Reads the build's settings as installed, and takes the short version string from them; without
 * usable settings Shipped gives null and the version is an empty string.
 */
#include "data/config/setup_config.h"

#include "data/record.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "framework/helper/device.h"

namespace QV {

std::string SetupConfig::GetPackageName() const { return packageName; }

std::shared_ptr<SetupConfig> SetupConfig::Shipped() {
  try {
    const auto bytes = ReadIfThere(assets::DataFolder() + "/Data/config.gdata");
    return bytes ? data::ReadRecord<std::shared_ptr<SetupConfig>>(*bytes, "config.gdata") : nullptr;
  } catch (const std::exception& error) {
    // A file that is not there gives null without a message; only an exception is logged.
    LogError(error.what());
    return nullptr;
  }
}

std::string ApplicationVer::ShortStringVersion() {
  const auto shipped = SetupConfig::Shipped();
  return shipped ? shipped->versionId : "";
}

}  // namespace QV
