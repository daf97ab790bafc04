/*
 * Carries a new text from the sender of a notification to the open questions. A command takes
 * "UpdtaDesc" or "btnDesc" and hands the text to the proxy, which stores it and announces the
 * change. For the description, a UIGlobalMediator then passes the text on to its own question. The
 * proxy's constructor registers the commands, so the proxy has to exist before these notifications
 * are sent.
 */
#include "ui/tips/global_proxy.h"

#include "app/host/game.h"
#include "framework/logger.h"
#include "ui/tips/global_tip.h"

namespace QV {

constexpr const char* kTextChanged = "tipDesc";

UIGlobalProxy::UIGlobalProxy() : Proxy(NAME) {
  Game::Get()->RegisterCommand<UIGlobalCommand>("UpdtaDesc");
  Game::Get()->RegisterCommand<UIGlobalCommadForBtnDesc>("btnDesc");
}

const std::string& UIGlobalProxy::Desc() const { return model_.Desc; }

const std::string& UIGlobalProxy::BtnDesc() const { return model_.BtnDesc; }

const std::string& UIGlobalProxy::ActName() const { return model_.actName; }

void UIGlobalProxy::SetDesc(const std::string& text) {
  // Stored first, so that a receiver that asks Desc() already gets the new text.
  model_.Desc = text;
  Game::Get()->SendNotification(kTextChanged, text);
}

void UIGlobalProxy::SetBtnDesc(const std::string& text) {
  model_.BtnDesc = text;
  Game::Get()->SendNotification("updatebtn", text);
}

void UIGlobalProxy::SetActName(const std::string& text) {
  model_.actName = text;
  Game::Get()->SendNotification("updataAct", text);
}

// The proxy's other two notifications are not asked for here.
std::vector<std::string> UIGlobalMediator::ListNotificationInterests() const { return {kTextChanged}; }

void UIGlobalMediator::HandleNotification(const Notification& notification) {
  if (UIGlobalTip* tip = _GlobalTip()) tip->SetDesc(notification.body.As<std::string>());
}

void UIGlobalMediator::OnRegister() {
  _Proxy = Game::Get()->RetrieveProxy<UIGlobalProxy>(UIGlobalProxy::NAME);
  if (!_Proxy) QVLogger::LogError("Proxy is null");
}

UIGlobalTip* UIGlobalMediator::_GlobalTip() const { return View<UIGlobalTip>(); }

void UIGlobalCommand::Execute(const Notification& notification) {
  // Without a registered proxy the text is dropped.
  if (auto* proxy = Game::Get()->RetrieveProxy<UIGlobalProxy>(UIGlobalProxy::NAME))
    proxy->SetDesc(notification.body.As<std::string>());
}

void UIGlobalCommadForBtnDesc::Execute(const Notification& notification) {
  if (auto* proxy = Game::Get()->RetrieveProxy<UIGlobalProxy>(UIGlobalProxy::NAME))
    proxy->SetBtnDesc(notification.body.As<std::string>());
}

}  // namespace QV
