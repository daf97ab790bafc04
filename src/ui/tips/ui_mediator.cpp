#include "ui/tips/ui_mediator.h"

#include "app/host/game.h"
#include "framework/event_types.h"
#include "ui/screen/ui_service.h"

namespace QV {

UIMediator::UIMediator() {
  Game& game = *Game::Get();
  game.RegisterCommand<ShowGlobalTipCommand>(QVEventType::SHOW_GLOBAL_TIP);
  game.RegisterCommand<ShowFloatTextCommand>(QVEventType::SHOW_FLOAT_TEXT);
  game.RegisterCommand<ShowNetConnectionCommand>(QVEventType::SHOW_NET_CONNECTION_TIPS);
  game.RegisterCommand<HideNetConnectionCommand>(QVEventType::HIDE_NET_CONNECTION_TIPS);
}

std::vector<std::string> UIMediator::ListNotificationInterests() const {
  return {QVEventType::NET_SEND_NETWORK_NEWS, QVEventType::NET_RECEIVES_NETWORK_NEWS};
}

void UIMediator::HandleNotification(const Notification& notification) {
  if (notification.name == QVEventType::NET_SEND_NETWORK_NEWS)
    manager()->ShowNetWaiting(false);
  else
    manager()->HideNetWaiting();
}

UIService* UIMediator::manager() const { return UIService::Instance(); }

void ShowFloatTextCommand::Execute(const Notification& notification) {
  UIService::Instance()->ShowFloatText(notification.body.As<std::string>(), 0);
}

void ShowGlobalTipCommand::Execute(const Notification& notification) {}

void ShowNetConnectionCommand::Execute(const Notification& notification) {}

void HideNetConnectionCommand::Execute(const Notification& notification) {}

}  // namespace QV
