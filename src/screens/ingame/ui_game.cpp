#include "screens/ingame/ui_game.h"

#include "app/input/input_service.h"
#include "data/characters/buffs.h"
#include "data/characters/partner.h"
#include "data/config/qv_config.h"
#include "data/enums/items.h"
#include "data/enums/maps.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "player/stopped_time.h"
#include "screens/ingame/ui_game_info.h"
#include "screens/ingame/ui_game_item.h"
#include "screens/ingame/ui_game_role.h"
#include "screens/ingame/ui_game_skill.h"
#include "screens/ingame/ui_game_stop_time.h"
#include "screens/ingame/ui_game_touch.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/answers.h"
#include "ui/screen/widgets.h"
#include "ui/tips/tip_records.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

using E = QVEventType;

// Passes the notification to a part of the screen.
template <auto part, auto operation>
void Part(UIGame& ui, const Notification& told) {
  TellBody(*(ui.*part), operation, told.body);
}

constexpr Answer<UIGame> kAnswers[] = {
    {E::CV_GAME_DISPLAY_BATTLE, Tell<&UIGame::DisplayBattle>},
    {E::UI_GAME_INFO_DISPLAY, Tell<&UIGame::DisplayGameInfo>},
    {E::CV_VODEZIZ_UI_REFRESH, Tell<&UIGame::RefreshVodEzizUI>},
    {E::CV_GAME_MOTION, Tell<&UIGame::PlayNormalMotion>},
    {E::CV_UIMASK, Tell<&UIGame::MaskMgr>},

    {E::CV_HERO_REFIT_INIT, Tell<&UIGame::InitBulletRefit>},
    {E::CV_HERO_REFIT_REFRESH, Tell<&UIGame::RefreshBulletRefit>},
    {E::CV_HERO_CD_DODGE, Tell<&UIGame::StartDodgeCD>},
    {E::CV_VAD_CD_NAILGUN, Tell<&UIGame::StartXCD>},
    {E::CV_VAD_CD_JUJIFULL, Tell<&UIGame::StartYCD>},
    {E::CV_VAD_CD_JUJIBULLET, Tell<&UIGame::StartBulletCD>},
    {E::CV_VAD_CD_DOLL, Tell<&UIGame::DollCD>},
    {E::CV_ENEGYCOLLECTION_DISPLAY, Tell<&UIGame::DisplayEnegyCollection>},
    {E::CV_ENEGYCOLLECTION_REFRESH, Tell<&UIGame::RefreshEnegyCollection>},

    {E::CV_KE_COLLECT, Part<&UIGame::uiStopTime, &UIGameStopTime::KeCollect>},
    {E::CV_KE_ADD, Part<&UIGame::uiStopTime, &UIGameStopTime::AddKe>},
    {E::CV_KE_REFRESH, Part<&UIGame::uiStopTime, &UIGameStopTime::KeRefresh>},
    {E::CV_TIMESTOP_MAX, Part<&UIGame::uiStopTime, &UIGameStopTime::TimeStopMax>},
    {E::CV_TIMESTOP_USE, Part<&UIGame::uiStopTime, &UIGameStopTime::TimeStopStart>},
    {E::CV_TIMESTOP_END, Part<&UIGame::uiStopTime, &UIGameStopTime::TimeStopEnd>},
    {E::CV_TIMESTOP_CLOSE, Part<&UIGame::uiStopTime, &UIGameStopTime::TimeStopClose>},
    {E::CV_TIMESTOP_HITCOUNT, Part<&UIGame::uiStopTime, &UIGameStopTime::TimeStopHitAddOrReduce>},
    {E::CV_TIMESTOP_HITDISPLAY, Part<&UIGame::uiStopTime, &UIGameStopTime::DisplayHit>},

    {E::CV_TOUCH_ENABLE, Part<&UIGame::uiTouch, &UIGameTouch::EnableInput>},
    {E::CV_TOUCH_REFRESH_REFIT, Part<&UIGame::uiTouch, &UIGameTouch::RefreshRefit>},
    {E::CV_TOUCH_DISPLAY_QTECOPY, Part<&UIGame::uiTouch, &UIGameTouch::DisplayQTECopy>},
    {E::CV_TOUCH_REFRESH_TYPE, Part<&UIGame::uiTouch, &UIGameTouch::RefreshType>},
    {E::CV_TOUCH_REFRESH_INTERACTIVE, Part<&UIGame::uiTouch, &UIGameTouch::RefreshInteractive>},

    {E::CV_SKILL_FOCUS, Part<&UIGame::uiSkill, &UIGameSkill::SkillFocus>},
    {E::CV_SKILL_REFRESH_ALL, Part<&UIGame::uiSkill, &UIGameSkill::SkillRefreshAll>},
    {E::CV_SKILL_REFRESH_SINGLE, Part<&UIGame::uiSkill, &UIGameSkill::SkillRefreshSingle>},

    {E::CV_GAME_INFOCENTER, Part<&UIGame::uiInfo, &UIGameInfo::SetInfoCenter>},
    {E::UI_MISSION_DISPLAY,
     [](UIGame& ui, const Notification& told) {
       ui.uiInfo->Missions().Show(told.body.As<bool>(), told.kind);
     }},
    {E::CV_MISSION_REFRESH, Part<&UIGame::uiInfo, &UIGameInfo::RefreshMission>},
    {E::CV_TIPTEXT_SHOW, Part<&UIGame::uiInfo, &UIGameInfo::ShowTextTip>},
    {E::CV_TIPITEM_ADD, Part<&UIGame::uiInfo, &UIGameInfo::AddItemTips>},
    {E::CV_TIPITEM_REMOVE, Part<&UIGame::uiInfo, &UIGameInfo::RemoveItemTips>},

    {E::CV_ITEM_REFRESH, Part<&UIGame::uiItem, &UIGameItem::RefreshItems>},

    {E::CV_HERO_HP, Part<&UIGame::uiRole, &UIGameRole::RefreshHPVad>},
    {E::CV_VODEZIZ_HP, Part<&UIGame::uiRole, &UIGameRole::RefreshHPDiru>},
    {E::CV_VODEZIZ_STATE, Part<&UIGame::uiRole, &UIGameRole::RefreshDiruState>},
    {E::CV_VODEZIZ_SKILL_DISPLAY, Part<&UIGame::uiRole, &UIGameRole::DisplayVodEzizSkill>},
    {E::CV_VODEZIZ_KNIFE_REFRESH, Part<&UIGame::uiRole, &UIGameRole::RefreshKnife>},
    {E::CV_VODEZIZ_GAS_REFRESH, Part<&UIGame::uiRole, &UIGameRole::RefreshGas>},
    {E::CV_BUFF_REFRESH, Part<&UIGame::uiRole, &UIGameRole::RefreshBuff>},
    {E::CV_BUFF_CREATE, Part<&UIGame::uiRole, &UIGameRole::CreateBuff>},
    {E::CV_BUFF_REMOVE, Part<&UIGame::uiRole, &UIGameRole::RemoveBuff>},
    {E::CV_BUFF_ENABLE, Part<&UIGame::uiRole, &UIGameRole::EnableBuff>},
    {E::CV_BUFF_TIMEEXTEND, Part<&UIGame::uiRole, &UIGameRole::ExtendBuff>},
    {E::CV_LEVELUP, Part<&UIGame::uiRole, &UIGameRole::LevelUp>},
    {E::CV_MURMUR, Part<&UIGame::uiRole, &UIGameRole::Murmur>},
};

void SetAnchor(Object& object, Side side, Vec2 offset) {
  auto* anchor = object.GetOrAdd<Anchor>();
  anchor->side = side;
  anchor->offset = offset;
}

}  // namespace

// Repeats the operations of its base: scripts can replace those of a class, but not those of a template.
struct UIGameMediator : Listener<UIGame, kAnswers> {
  using Listener::Listener;
  std::vector<std::string> ListNotificationInterests() const override {
    return Listener::ListNotificationInterests();
  }
  void HandleNotification(const Notification& told) override { Listener::HandleNotification(told); }
  UIGame* Ui() const { return View<UIGame>(); }
};

void UIGame::Init(const Value::List& data) {
  uiRole->Init(*this);
  uiStopTime->Init(*this);
  uiItem->Init(*this);
  uiSkill->Init();
  uiTouch->object().SetActive(QVConfig::IsTouchMode());
  if (QVConfig::IsTouchMode()) uiTouch->Init(*this);
  for (auto* hint : object().InChildren<AdapterTip>(true)) hint->Init();
  CurMediator = std::make_shared<UIGameMediator>("UIGameMediator", this);
  UIBase::Init(data);
  if (!QVConfig::IsTouchMode()) {
    RegisterPress(uiStopTime->slotParent.get(), "PressStopTime");
    RegisterRelease(uiStopTime->slotParent.get(), "ReleaseStopTime");
  }
  RefreshBulletRefit();
  DisplayBattle(false);
}

void UIGame::InitMobile() {
  UIBase::InitMobile();
  DisplayLeftBottomBg(false);
  SetAnchor(*RefitPanel, Side::Bottom, {50, 90});
  SetAnchor(*StatePanel, Side::Bottom, {-130, 95});
  SetAnchor(*enegyCollection->object().parent(), Side::Bottom, {-290, 95});
  SetAnchor(*uiRole->murPos, Side::TopRight, {-675, -300});
  uiItem->InitTouch();
  uiInfo->InitTouch();
}

// Ends a time stop: without this screen, the player could not do it.
void UIGame::OnClosed() {
  PlayerService::Instance()->FinishTimeStop();
  UIBase::OnClosed();
}

void UIGame::DisplayGameInfo(bool flag) {
  if (QVConfig::IsTouchMode()) uiTouch->Display(flag);
  for (const Ref<OverFight>& part : hiddenByScreens) part->Show(flag, OverFight::kScreens);
  uiRole->DisplayHP(flag);
}

void UIGame::RefreshVodEzizUI() {
  const SaveData* save = SceneProxy::CurrentSave();
  const bool partner = save && save->openData.CheckCharacterOpen(kPartnerId);
  const bool stopsTime = partner && save->openData.openTimeStop;
  const bool shown = stopsTime && MapMgr::currentMapType == EMapType::副本;
  uiStopTime->Display(shown);
  if (QVConfig::IsTouchMode())
    uiTouch->RefreshDiru(partner, stopsTime);
  else
    DisplayLeftBottomBg(shown);
}

// --- Fights

void UIGame::DisplayBattle(bool flag) {
  showBattle = flag;
  for (Object* part : {BattleParent.get(), &uiItem->object()})
    part->GetOrAdd<OverFight>()->Show(flag, OverFight::kNoFight);
  RefreshVodEzizUI();
}

void UIGame::DisplayLeftBottomBg(bool flag) { LBBg->SetActive(flag); }

void UIGame::PressStopTime(Object* go) {
  PATCHABLE(UIGame::PressStopTime, go);
  ShowPart(go, "外层/点击", true);
}

void UIGame::ReleaseStopTime(Object* go) {
  PATCHABLE(UIGame::ReleaseStopTime, go);
  ShowPart(go, "外层/点击", false);
  if (!InputService::DisablePlayerInput()) PlayerService::Instance()->StopTime(!StoppedTime::IsOn(), false);
}

// --- Others

void UIGame::DisplayEnegyCollection(bool flag) {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  const auto weapon = hero ? hero->weaponConfigRefit : nullptr;
  const bool oath = weapon && weapon->weaponItemId == EItemId::守护之誓改装;
  enegyCollection->object().parent()->SetActive(flag && !oath);  // that weapon uses the same button
}

void UIGame::RefreshEnegyCollection(float energy) {
  enegyCollection->text = Value(energy).ToText();
  DisplayEnegyCollection(energy > 0);
}

void UIGame::PlayNormalMotion(MotionNormal motion) {
  Object* camera = object().Child("黑白相机");
  if (!camera) return;
  if (motion == MotionNormal::展示黑白相机) camera->SetActive(true);
  if (motion == MotionNormal::隐藏黑白相机) camera->SetActive(false);
}

void UIGame::FocusSprite(Object* obj, bool isFocus, bool pickOn) {
  PATCHABLE(UIGame::FocusSprite, obj, isFocus, pickOn);
  if (!obj || obj->name != "itemFrame") return UIBase::FocusSprite(obj, isFocus, pickOn);
  ShowPart(obj, "focus", isFocus);
  ShowPart(obj, "normal", !isFocus);
}

// --- The edges of the screen

void UIGame::ShowMask(EMaskTyple kind, bool show) {
  const auto index = static_cast<std::size_t>(kind);
  if (index < maskTexture.size()) maskTexture[index]->object().SetActive(show);
}

void UIGame::MaskMgr(bool show, EMaskTyple kind, float speed) {
  const bool pulses = maskInfoDic.contains(kind);
  if (static_cast<std::size_t>(kind) >= maskTexture.size() || (!show && !pulses)) return;
  ShowMask(kind, show);
  if (!show) return;
  maskInfoDic[kind] = speed;
  if (!pulses) Run(MaskEffect(kind));
}

Routine UIGame::MaskEffect(EMaskTyple kind) {
  const Ref<Widget> mask = maskTexture[static_cast<std::size_t>(kind)];
  const Color color = mask->color;
  for (float pulse = 0; mask && mask->object().activeSelf();) {
    mask->color = color.WithAlpha(1 - std::abs(2 * pulse - 1));
    co_await NextFrame{};
    pulse += FrameTime() * maskInfoDic[kind];
    if (pulse >= 1) pulse = 0;
  }
  if (mask) mask->color = color;
  maskInfoDic.erase(kind);
}

}  // namespace QV
