// Changes the texts of questions that are already open: the notification "UpdtaDesc" with a text sets it in all of
// them.
#pragma once

#include <string>

#include "engine/facade/facade.h"
#include "framework/names.h"

namespace QV {

class UIGlobalTip;

struct UIGlobalModel {
  std::string Desc, BtnDesc, actName;
};

// Exists for the whole run. Each change sends a notification: "tipDesc", "updatebtn", "updataAct".
class UIGlobalProxy : public Proxy {
 public:
  static constexpr const char* NAME = "UIGlobalProxy";
  UIGlobalProxy();

  const std::string& Desc() const;
  const std::string& BtnDesc() const;
  const std::string& ActName() const;
  void SetDesc(const std::string& text);
  void SetBtnDesc(const std::string& text);
  void SetActName(const std::string& text);

 private:
  UIGlobalModel model_;
};

// Receives "tipDesc" for one question.
class UIGlobalMediator : public Mediator {
 public:
  static constexpr const char* NAME = "UIGlobalMediator";
  using Mediator::Mediator;
  std::vector<std::string> ListNotificationInterests() const override;
  void HandleNotification(const Notification& notification) override;
  void OnRegister() override;

  UIGlobalTip* _GlobalTip() const;
  UIGlobalProxy* _Proxy = nullptr;
};

// Answers "UpdtaDesc".
class UIGlobalCommand : public Command {
 public:
  void Execute(const Notification& notification) override;
};
// Answers "btnDesc".
class UIGlobalCommadForBtnDesc : public Command {
 public:
  void Execute(const Notification& notification) override;
};

}  // namespace QV
