// The server's list of versions: the newest one, and the packages that update to it.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace QV {

inline constexpr std::int64_t kMaxPackageBytes = 2ll << 30;  // bytes

// The package that updates to one version.
struct VersionInfo {
  std::string _version;
  std::int64_t _size = 0;  // bytes
  std::string _check;      // its MD5
};

struct VersionList {
  std::string newest = "0.0.0.2";
  std::vector<VersionInfo> packages;
};
VersionList ReadVersionList(const std::string& xml);  // throws for an invalid list

}  // namespace QV
