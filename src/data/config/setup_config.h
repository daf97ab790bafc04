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
  // Server of the resource updates: host name and bucket. Empty: no updates.
  std::string ossEndpoint, ossBucket;
  std::string ossAccessKey, ossAccessSecret;  // for uploads by scripts; the game itself only reads
  // Error reports: host name of the log service. Crash reports: full address, and the game's ids there. Empty: no
  // reports.
  std::string logServiceAddr, crashReportAddr, crashAppIdAndroid, crashAppIdIOS;
  RECORD(SetupConfig, testEnable, allowDebug, showGuide, forAudit, mobileMode, openHotfix, platform,
         versionId, serverEnv, packageName, ossEndpoint, ossBucket, ossAccessKey, ossAccessSecret,
         logServiceAddr, crashReportAddr, crashAppIdAndroid, crashAppIdIOS)

  static std::shared_ptr<SetupConfig> Shipped();  // as installed, ignoring updates; may be null
  std::string GetPackageName() const;
};

}  // namespace QV
