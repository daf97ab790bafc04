// A test server that echoes everything it receives. Listens on GameConst::IP, which is this machine unless
// Data/network.gdata names another.
#pragma once

#include "engine/core/component.h"
#include "framework/names.h"
#include "net/game_const.h"

namespace QVFw {
class EchoThread;
}

namespace QV {

class Server : public Component {
 public:
  int port = GameConst::Port;  // 0 takes a free port; after the start, the port in use
  RECORD(Server, port)
  Server();
  ~Server() override;

  void OnStart() override;
  void OnQuit() override;  // disconnects all clients

 private:
  std::unique_ptr<EchoThread> myThread;
};

}  // namespace QV
