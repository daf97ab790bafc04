#include "screens/ingame/ui_game.h"

#include "data/items/items.h"
#include "engine/core/patch.h"
#include "framework/event_types.h"
#include "screens/ingame/ui_game_info.h"
#include "ui/tips/tip_records.h"

namespace QV {

REGISTER(UIGame)

namespace {

using Items = std::vector<std::shared_ptr<ItemData>>;

struct Answer {
  const char* notification;
  void (*call)(UIGame& ui, const Value& body);
};
const Answer kAnswers[] = {
    {QVEventType::UI_GAME_INFO_DISPLAY,
     [](auto& ui, auto& body) { ui.DisplayGameInfo(body.template As<bool>()); }},
    {QVEventType::CV_GAME_INFOCENTER,
     [](auto& ui, auto& body) { ui.uiInfo->SetInfoCenter(body.template As<TextInfo>()); }},
    {QVEventType::UI_MISSION_DISPLAY,
     [](auto& ui, auto& body) { ui.uiInfo->DisplayMissionNoAnima(body.template As<bool>()); }},
    {QVEventType::CV_MISSION_REFRESH, [](auto& ui, auto&) { ui.uiInfo->RefreshMission(); }},
    {QVEventType::CV_TIPTEXT_SHOW,
     [](auto& ui, auto& body) { ui.uiInfo->ShowTextTip(body.template As<std::string>()); }},
    {QVEventType::CV_TIPITEM_ADD,
     [](auto& ui, auto& body) { ui.uiInfo->AddItemTips(body.template As<Items>()); }},
    {QVEventType::CV_TIPITEM_REMOVE,
     [](auto& ui, auto& body) { ui.uiInfo->RemoveItemTips(body.template As<Items>()); }},
};

}  // namespace

void UIGame::Init(const Value::List& data) {
  PATCHABLE(UIGame::Init, data);
  useAlpha = false;
  CurMediator = std::make_shared<UIGameMediator>(UIGameMediator::NAME, this);
  UIBase::Init(data);
}

void UIGame::InitMobile() {
  PATCHABLE(UIGame::InitMobile);
  UIBase::InitMobile();
  uiInfo->InitTouch();
}

void UIGame::DisplayGameInfo(bool flag) {
  PATCHABLE(UIGame::DisplayGameInfo, flag);
  uiInfo->DisplayMissionNoAnima(flag);
}

// --- Mediator

std::vector<std::string> UIGameMediator::ListNotificationInterests() const {
  PATCHABLE(UIGameMediator::ListNotificationInterests);
  std::vector<std::string> names;
  for (const Answer& answer : kAnswers) names.emplace_back(answer.notification);
  return names;
}

void UIGameMediator::HandleNotification(const Notification& notification) {
  PATCHABLE(UIGameMediator::HandleNotification, notification);
  UIGame* ui = Ui();
  if (!ui) return;
  for (const Answer& answer : kAnswers)
    if (notification.name == answer.notification) answer.call(*ui, notification.body);
}

UIGame* UIGameMediator::Ui() const {
  PATCHABLE(UIGameMediator::Ui);
  return View<UIGame>();
}

}  // namespace QV
