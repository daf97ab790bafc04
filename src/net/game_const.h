// Addresses of the servers.
#pragma once

#include <string>

#include "framework/names.h"

namespace QV {

struct NetConfig;

struct GameConst {
  static inline std::string IP = "127.0.0.1";  // of the game server and of the test server
  static inline std::string HttpIP, LoginIP;
  static inline std::string domain;
  static constexpr int Port = 10088;

  static void Init(const NetConfig& config);
};

}  // namespace QV
