// For scripts that play with others, from "Data/network.gdata": where the servers are, and what opens them.
#pragma once

#include "engine/types/type.h"

namespace QV {

struct NetConfig : engine::Record {
  std::string gameServer, httpServer, loginServer;  // like "192.0.2.1"
  std::string key;                                  // of the cipher; all who talk to one another share it
  // Who the test client says it is: an id of 36 letters, a name and a password.
  std::string testUserId, testUserName, testPassword;
  RECORD(NetConfig, gameServer, httpServer, loginServer, key, testUserId, testUserName, testPassword)

  // The game's own; without a sound one, everything is empty.
  static std::shared_ptr<NetConfig> Import();
};

}  // namespace QV
