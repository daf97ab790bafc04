// The switches of this build, as shipped in "Data/config.gdata".
#pragma once

#include "data/enums/names.h"
#include "engine/types/type.h"

namespace QV {

struct SetupConfig : engine::Record {
  bool testEnable = false;  // test menus and keys, debug shapes
  bool allowDebug = false;  // debug keys
  bool showGuide = true;
  bool forAudit = false;  // pictures that pass a review
  bool mobileMode = false;
  bool openHotfix = false;  // scripts may replace operations; resources are updated at the start
  std::string platform, versionId;
  EServerEnv serverEnv = {};
  std::string packageName;
  // The server that keeps resource updates: its host name, and the name of the place there. Empty: none.
  std::string ossEndpoint, ossBucket;
  std::string ossAccessKey, ossAccessSecret;  // for scripts that store something there; the game only reads
  // Where errors are reported: the log service's host name. Where crashes are: the whole address, and this
  // game's names there. Empty: nowhere.
  std::string logServiceAddr, crashReportAddr, crashAppIdAndroid, crashAppIdIOS;
  RECORD(SetupConfig, testEnable, allowDebug, showGuide, forAudit, mobileMode, openHotfix, platform,
         versionId, serverEnv, packageName, ossEndpoint, ossBucket, ossAccessKey, ossAccessSecret,
         logServiceAddr, crashReportAddr, crashAppIdAndroid, crashAppIdIOS)

  static std::shared_ptr<SetupConfig>
  Shipped();  // the program's own, whatever an update has brought; may be null
  std::string GetPackageName() const;
};

}  // namespace QV
