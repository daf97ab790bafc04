// A server for tests: sends back whatever it gets. Listens on GameConst::IP, which is this machine unless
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
  int port = GameConst::Port;  // 0: any that is free; the one it got, once it has started
  RECORD(Server, port)
  Server();
  ~Server() override;

  void OnStart() override;
  void OnQuit() override;  // everybody is cut off

 private:
  std::unique_ptr<EchoThread> myThread;
};

}  // namespace QV
