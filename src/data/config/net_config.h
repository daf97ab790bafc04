// The file "Data/network.gdata": servers and key for scripts that use the network.
#pragma once

#include "engine/types/type.h"

namespace QV {

struct NetConfig : engine::Record {
  std::string gameServer, httpServer, loginServer;  // like "192.0.2.1"
  std::string key;                                  // cipher key, shared with the servers
  // The test client's login: an id of 36 letters, a name and a password.
  std::string testUserId, testUserName, testPassword;
  RECORD(NetConfig, gameServer, httpServer, loginServer, key, testUserId, testUserName, testPassword)

  // Reads the file. All fields are empty when it is missing or damaged.
  static std::shared_ptr<NetConfig> Import();
};

}  // namespace QV
