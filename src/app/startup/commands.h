// The application's own commands.
#pragma once

#include <string>

#include "engine/facade/facade.h"
#include "framework/names.h"

namespace QVFw {

// Base classes for named commands and a controller that runs them.
class GameCommand {
 public:
  virtual ~GameCommand() = default;
  std::string Name;
};
class GameController {
 public:
  virtual ~GameController() = default;
  virtual void Excute(GameCommand& /*cmd*/) {}
};

}  // namespace QVFw

namespace QV {

// Runs once: registers the proxies that live for the whole run and BACK_TO_LOGIN, and sets 60 frames a second.
class StartupCommand : public Command {
 public:
  static constexpr const char* NAME = "STARTUP";
  void Execute(const Notification& notification) override;

 private:
  void setScreen();
  void registerProxy();
  void registerCommand();
};

// BACK_TO_LOGIN: every subsystem returns to its state at the title.
class BacktoLoginCommand : public Command {
 public:
  void Execute(const Notification& notification) override;
};

// SEND_MSG_TO_GAME_LOGIC: the body, a text, becomes an event of the application's state machine.
class SendMsgToGameLogicCommand : public Command {
 public:
  void Execute(const Notification& notification) override;
};

}  // namespace QV
