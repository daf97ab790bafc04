// What the player sees of his game beside its world. It stays open from the first room until he leaves the game; its
// parts stand on its children.
//
// Nobody calls it: the game tells of its changes by notifications, and a table in the .cpp says which operation answers
// each of them. What a new part wants to hear is a row there.
#pragma once

#include "ui/screen/ui_base.h"

namespace QV {

class UIGameInfo;
class UIGameItem;
class UIGameRole;

class UIGame : public UIBase {
 public:
  Ref<UIGameInfo> uiInfo;  // missions and short messages
  Ref<UIGameRole> uiRole;  // health, gauges, buffs
  Ref<UIGameItem> uiItem;  // what the pockets hold
  RECORD(UIGame, uiInfo, uiRole, uiItem)

  void DisplayGameInfo(bool flag);  // other screens hide it while they are open

  // --- What belongs to fights alone
  bool showBattle = false;
  void DisplayBattle(bool flag);

  void Init(const Value::List& data) override;
  void InitMobile() override;
};

class UIGameMediator : public Mediator {
 public:
  static constexpr const char* NAME = "UIGameMediator";
  using Mediator::Mediator;
  std::vector<std::string> ListNotificationInterests() const override;
  void HandleNotification(const Notification& notification) override;
  UIGame* Ui() const;
};

}  // namespace QV
