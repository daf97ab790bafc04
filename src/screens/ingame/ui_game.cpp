#include "screens/ingame/ui_game.h"

#include "data/characters/buffs.h"
#include "engine/core/log.h"
#include "engine/core/patch.h"
#include "framework/event_types.h"
#include "screens/ingame/ui_game_info.h"
#include "screens/ingame/ui_game_item.h"
#include "screens/ingame/ui_game_role.h"
#include "story/dialogue/dialogue_mgr.h"
#include "ui/tips/tip_records.h"

namespace QV {

REGISTER(UIGame)

namespace {

using E = QVEventType;

// The operation gets the notification's body. One with several parameters gets the items of a list.
template <class Part, class... A>
void Tell(Part& part, void (Part::*operation)(A...), const Value& body) {
  if constexpr (sizeof...(A) == 1) {
    (part.*operation)(body.As<std::remove_cvref_t<A>>()...);
  } else {
    const auto list = sizeof...(A) ? body.As<Value::List>() : Value::List{};
    if (list.size() < sizeof...(A))
      return LogWarning("A notification of the game's screen lacks a part of its body");
    [&]<std::size_t... I>(std::index_sequence<I...>) {
      (part.*operation)(list[I].template As<std::remove_cvref_t<A>>()...);
    }
    (std::index_sequence_for<A...>{});
  }
}

// The screen itself answers, or one of its parts.
template <auto operation>
void Screen(UIGame& ui, const Value& body) {
  Tell(ui, operation, body);
}
template <auto part, auto operation>
void Part(UIGame& ui, const Value& body) {
  if (ui.*part) Tell(*(ui.*part), operation, body);
}

template <auto operation>
constexpr auto Info = Part<&UIGame::uiInfo, operation>;
template <auto operation>
constexpr auto Role = Part<&UIGame::uiRole, operation>;
template <auto operation>
constexpr auto Item = Part<&UIGame::uiItem, operation>;

struct Answer {
  const char* notification;
  void (*call)(UIGame& ui, const Value& body);
};
constexpr Answer kAnswers[] = {
    {E::CV_GAME_DISPLAY_BATTLE, Screen<&UIGame::DisplayBattle>},
    {E::UI_GAME_INFO_DISPLAY, Screen<&UIGame::DisplayGameInfo>},

    {E::CV_GAME_INFOCENTER, Info<&UIGameInfo::SetInfoCenter>},
    {E::UI_MISSION_DISPLAY, Info<&UIGameInfo::DisplayMissionNoAnima>},
    {E::CV_MISSION_REFRESH, Info<&UIGameInfo::RefreshMission>},
    {E::CV_TIPTEXT_SHOW, Info<&UIGameInfo::ShowTextTip>},
    {E::CV_TIPITEM_ADD, Info<&UIGameInfo::AddItemTips>},
    {E::CV_TIPITEM_REMOVE, Info<&UIGameInfo::RemoveItemTips>},

    {E::CV_ITEM_REFRESH, Item<&UIGameItem::RefreshItems>},

    {E::CV_HERO_HP, Role<&UIGameRole::RefreshHPVad>},
    {E::CV_VODEZIZ_HP, Role<&UIGameRole::RefreshHPDiru>},
    {E::CV_VODEZIZ_STATE, Role<&UIGameRole::RefreshDiruState>},
    {E::CV_VODEZIZ_SKILL_DISPLAY, Role<&UIGameRole::DisplayVodEzizSkill>},
    {E::CV_VODEZIZ_KNIFE_REFRESH, Role<&UIGameRole::RefreshKnife>},
    {E::CV_VODEZIZ_GAS_REFRESH, Role<&UIGameRole::RefreshGas>},
    {E::CV_BUFF_REFRESH, Role<&UIGameRole::RefreshBuff>},
    {E::CV_BUFF_CREATE, Role<&UIGameRole::CreateBuff>},
    {E::CV_BUFF_REMOVE, Role<&UIGameRole::RemoveBuff>},
    {E::CV_BUFF_ENABLE, Role<&UIGameRole::EnableBuff>},
    {E::CV_BUFF_TIMEEXTEND, Role<&UIGameRole::ExtendBuff>},
    {E::CV_LEVELUP, Role<&UIGameRole::LevelUp>},
    {E::CV_MURMUR, Role<&UIGameRole::Murmur>},
};

}  // namespace

void UIGame::Init(const Value::List& data) {
  PATCHABLE(UIGame::Init, data);
  useAlpha = false;
  uiRole->Init(*this);
  uiItem->Init(*this);
  CurMediator = std::make_shared<UIGameMediator>(UIGameMediator::NAME, this);
  UIBase::Init(data);
  DisplayBattle(false);
}

void UIGame::InitMobile() {
  PATCHABLE(UIGame::InitMobile);
  UIBase::InitMobile();
  uiItem->InitTouch();
  uiInfo->InitTouch();
}

void UIGame::DisplayGameInfo(bool flag) {
  PATCHABLE(UIGame::DisplayGameInfo, flag);
  uiRole->DisplayHP(flag);
  uiInfo->DisplayMissionNoAnima(flag);
}

void UIGame::DisplayBattle(bool flag) {
  PATCHABLE(UIGame::DisplayBattle, flag);
  showBattle = flag;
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
