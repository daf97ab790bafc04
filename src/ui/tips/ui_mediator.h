// Turns notifications into short messages on the screen.
#pragma once

#include "engine/facade/facade.h"
#include "framework/names.h"

namespace QV {

class UIService;

// Exists for the whole run, and registers the commands below.
class UIMediator : public Mediator {
 public:
  UIMediator();
  std::vector<std::string> ListNotificationInterests() const override;
  void HandleNotification(const Notification& notification) override;
  UIService* manager() const;
};

// Answers "SHOW_FLOAT_TEXT" with a text.
class ShowFloatTextCommand : public Command {
 public:
  void Execute(const Notification& notification) override;
};

// These commands show nothing: scripts can replace them.
class ShowGlobalTipCommand : public Command {
 public:
  void Execute(const Notification& notification) override;
};
class ShowNetConnectionCommand : public Command {
 public:
  void Execute(const Notification& notification) override;
};
class HideNetConnectionCommand : public Command {
 public:
  void Execute(const Notification& notification) override;
};

}  // namespace QV
