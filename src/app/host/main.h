// The boot component: creates the application and passes the engine's updates and events on to it.
#pragma once

#include <memory>
#include <string>

#include "app/host/game.h"
#include "engine/core/component.h"
#include "framework/names.h"

namespace QVFw {

// There is only one: a second one destroys its object. It survives scene changes.
class Main : public Component {
 public:
  std::string gameType = "Game";  // the class of the application
  RECORD(Main, gameType)

  static Main* Get();  // null before there is one

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnFixedUpdate() override;
  void OnLateUpdate() override;
  void OnPause(bool paused) override;
  void OnDestroy() override;

  void processMsg(Object* sender);
  void ReceiveNativeSendMessage(const char* para);  // from any thread

 private:
  std::shared_ptr<Game> game_;
};

}  // namespace QVFw

namespace QV {

class QVMain : public Main {
 public:
  RECORD(QVMain)
};

}  // namespace QV
