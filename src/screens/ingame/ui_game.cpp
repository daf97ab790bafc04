#include "screens/ingame/ui_game.h"

#include "app/input/input_service.h"
#include "data/characters/buffs.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/items.h"
#include "data/enums/maps.h"
#include "engine/core/log.h"
#include "engine/core/patch.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "framework/helper/text.h"
#include "fx/go_cache_service.h"
#include "player/bag/bag_mgr.h"
#include "player/hero/doll.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "player/stopped_time.h"
#include "player/weapon_mgr.h"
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

REGISTER(UIGame)

namespace {

using E = QVEventType;

// One of its parts answers.
template <auto part, auto operation>
void Part(UIGame& ui, const Notification& told) {
  if (ui.*part) TellBody(*(ui.*part), operation, told.body);
}

template <auto operation>
constexpr auto Info = Part<&UIGame::uiInfo, operation>;
template <auto operation>
constexpr auto Role = Part<&UIGame::uiRole, operation>;
template <auto operation>
constexpr auto Item = Part<&UIGame::uiItem, operation>;

template <auto operation>
constexpr auto Time = Part<&UIGame::uiStopTime, operation>;
template <auto operation>
constexpr auto Fingers = Part<&UIGame::uiTouch, operation>;
template <auto operation>
constexpr auto Skill = Part<&UIGame::uiSkill, operation>;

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

    {E::CV_KE_COLLECT, Time<&UIGameStopTime::KeCollect>},
    {E::CV_KE_ADD, Time<&UIGameStopTime::AddKe>},
    {E::CV_KE_REFRESH, Time<&UIGameStopTime::KeRefresh>},
    {E::CV_TIMESTOP_MAX, Time<&UIGameStopTime::TimeStopMax>},
    {E::CV_TIMESTOP_USE, Time<&UIGameStopTime::TimeStopStart>},
    {E::CV_TIMESTOP_END, Time<&UIGameStopTime::TimeStopEnd>},
    {E::CV_TIMESTOP_CLOSE, Time<&UIGameStopTime::TimeStopClose>},
    {E::CV_TIMESTOP_HITCOUNT, Time<&UIGameStopTime::TimeStopHitAddOrReduce>},
    {E::CV_TIMESTOP_HITDISPLAY, Time<&UIGameStopTime::DisplayHit>},

    {E::CV_TOUCH_ENABLE, Fingers<&UIGameTouch::EnableInput>},
    {E::CV_TOUCH_REFRESH_REFIT, Fingers<&UIGameTouch::RefreshRefit>},
    {E::CV_TOUCH_DISPLAY_QTECOPY, Fingers<&UIGameTouch::DisplayQTECopy>},
    {E::CV_TOUCH_REFRESH_TYPE, Fingers<&UIGameTouch::RefreshType>},
    {E::CV_TOUCH_REFRESH_INTERACTIVE, Fingers<&UIGameTouch::RefreshInteractive>},

    {E::CV_SKILL_FOCUS, Skill<&UIGameSkill::SkillFocus>},
    {E::CV_SKILL_REFRESH_ALL, Skill<&UIGameSkill::SkillRefreshAll>},
    {E::CV_SKILL_REFRESH_SINGLE, Skill<&UIGameSkill::SkillRefreshSingle>},

    {E::CV_GAME_INFOCENTER, Info<&UIGameInfo::SetInfoCenter>},
    {E::UI_MISSION_DISPLAY,
     [](UIGame& ui, const Notification& told) {
       ui.uiInfo->Missions().Show(told.body.As<bool>(), told.kind);
     }},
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

constexpr auto kBottle = static_cast<std::uint32_t>(45);
constexpr auto kDolls = static_cast<std::uint32_t>(EItemId::娃娃改装);
constexpr auto kShield = static_cast<std::uint32_t>(EItemId::盾牌改装);
constexpr auto kBottleState = static_cast<ERoleState>(101);  // whose row says how much it holds

// How the magazine is laid out: the first row whose number it reaches.
struct BulletLayout {
  int atLeast;
  Vec2 icon, cell;
  int perLine;
};
constexpr int kMostBullets = 100;  // more would not fit
constexpr BulletLayout kBullets[] = {
    {17, {10, 40}, {14, 50}, 12}, {9, {15, 40}, {22, 50}, 8}, {5, {25, 40}, {40, 50}, 4},
    {3, {30, 80}, {40, 80}, 4},   {0, {50, 80}, {80, 80}, 4},
};
constexpr BulletLayout kBulletsTouch[] = {
    {17, {15, 40}, {20, 50}, 12},
    {9, {25, 40}, {30, 50}, 8},
    {5, {25, 80}, {30, 80}, 8},
    {0, {40, 80}, {60, 80}, 8},
};
template <std::size_t N>
const BulletLayout& LayoutFor(const BulletLayout (&rows)[N], int capacity) {
  for (const BulletLayout& row : rows)
    if (capacity >= row.atLeast) return row;
  return rows[N - 1];
}

void SetAnchor(Object& object, Side side, Vec2 offset) {
  auto* anchor = object.GetOrAdd<Anchor>();
  anchor->side = side;
  anchor->offset = offset;
}

// Weapons have clocks of their own: what somebody else loads is ready at once.
Routine CoolDown(float seconds, std::function<float(const WeaponMgr&)> left,
                 std::function<void(float)> fill) {
  for (;; co_await NextFrame{}) {
    const WeaponMgr* weapons = GameFacade::GetWeaponMgr();
    const float now = weapons ? left(*weapons) : 0;
    fill(now > 0 ? std::min(now / seconds, 1.0f) : 0);
    if (now <= 0) co_return;
  }
}

// The hero with the weapon that he chose; null without either.
const Hero* WhoChose() {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  return hero && hero->weaponConfigRefit && hero->weaponInfoRefit ? hero : nullptr;
}

float BasicLoads(const WeaponMgr& weapons) {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  return hero && hero->weaponConfigBasic ? weapons.Loading(hero->weaponConfigBasic->weaponItemId) : 0;
}
float RefitLoads(const WeaponMgr& weapons) {
  const Hero* hero = WhoChose();
  return hero ? weapons.Loading(hero->weaponConfigRefit->weaponItemId) : 0;
}
// With something in it, his weapon is ready while the rest is loaded.
float RefitWaits(const WeaponMgr& weapons) {
  const Hero* hero = WhoChose();
  return hero && hero->weaponInfoRefit->bulletCount <= 0 ? RefitLoads(weapons) : 0;
}

}  // namespace

void UIGame::Init(const Value::List& data) {
  PATCHABLE(UIGame::Init, data);
  useAlpha = false;
  // Parts of a damaged screen may be missing.
  if (uiRole) uiRole->Init(*this);
  if (uiStopTime) uiStopTime->Init(*this);
  if (uiItem) uiItem->Init(*this);
  if (uiSkill) uiSkill->Init();
  if (uiTouch) uiTouch->object().SetActive(QVConfig::IsTouchMode());
  if (uiTouch && QVConfig::IsTouchMode()) uiTouch->Init(*this);
  for (auto* hint : object().InChildren<AdapterTip>(true)) hint->Init();
  CurMediator = std::make_shared<UIGameMediator>(UIGameMediator::NAME, this);
  UIBase::Init(data);
  if (uiStopTime && !QVConfig::IsTouchMode()) {
    RegisterPress(uiStopTime->slotParent.get(), "PressStopTime");
    RegisterRelease(uiStopTime->slotParent.get(), "ReleaseStopTime");
  }
  RefreshBulletRefit();
  DisplayBattle(false);
}

void UIGame::InitMobile() {
  PATCHABLE(UIGame::InitMobile);
  UIBase::InitMobile();
  DisplayLeftBottomBg(false);
  SetAnchor(*RefitPanel, Side::Bottom, {50, 90});
  StatePanel->SetActive(false);  // the buttons themselves show it
  SetAnchor(*enegyCollection->object().parent(), Side::Bottom, {-290, 95});
  uiItem->InitTouch();
  uiInfo->InitTouch();
}

// Stopped time belongs to its screen: nobody could end it without one.
void UIGame::OnClosed() {
  PATCHABLE(UIGame::OnClosed);
  PlayerService::Instance()->FinishTimeStop();
  if (uiStopTime) uiStopTime->TimeStopClose();
  UIBase::OnClosed();
}

void UIGame::DisplayGameInfo(bool flag) {
  PATCHABLE(UIGame::DisplayGameInfo, flag);
  if (QVConfig::IsTouchMode()) uiTouch->Display(flag);
  for (const Ref<OverFight>& part : hiddenByScreens) part->Show(flag, "界面");
  uiRole->DisplayHP(flag);
}

void UIGame::RefreshVodEzizUI() {
  PATCHABLE(UIGame::RefreshVodEzizUI);
  constexpr int kPartner = 2;
  const SceneProxy* scene = SceneProxy::Get();
  const SaveData* save = scene ? scene->saveData.get() : nullptr;
  const bool partner = save && save->openData.CheckCharacterOpen(kPartner);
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
  PATCHABLE(UIGame::DisplayBattle, flag);
  showBattle = flag;
  for (Object* part : {BattleParent.get(), &uiItem->object()})
    part->GetOrAdd<OverFight>()->Show(flag, "战斗");
  RefreshVodEzizUI();
}

void UIGame::DisplayLeftBottomBg(bool flag) {
  PATCHABLE(UIGame::DisplayLeftBottomBg, flag);
  if (LBBg) LBBg->SetActive(flag);
}

static void ShowPressed(const Object* button, bool pressed) {
  if (Object* mark = button ? button->Find("外层/点击") : nullptr) mark->SetActive(pressed);
}

void UIGame::PressStopTime(Object* go) {
  PATCHABLE(UIGame::PressStopTime, go);
  ShowPressed(go, true);
}

void UIGame::ReleaseStopTime(Object* go) {
  PATCHABLE(UIGame::ReleaseStopTime, go);
  ShowPressed(go, false);
  if (!InputService::DisablePlayerInput()) PlayerService::Instance()->StopTime(!StoppedTime::IsOn(), false);
}

// --- What cools down

void UIGame::StartDodgeCD(float seconds) {
  PATCHABLE(UIGame::StartDodgeCD, seconds);
  if (QVConfig::IsTouchMode()) uiTouch->EnableDodge(false);
  dodgeCD.Run(this, Animate(Clock::Game, seconds, [this](float k) { SetDodgeFill(1 - k); }));
}

void UIGame::StartXCD(float seconds) {
  PATCHABLE(UIGame::StartXCD, seconds);
  if (QVConfig::IsTouchMode()) uiTouch->EnableX(false);
  xCD.Run(this, CoolDown(seconds, BasicLoads, [this](float fill) { SetXFill(fill); }));
}

void UIGame::StartYCD(float seconds) {
  PATCHABLE(UIGame::StartYCD, seconds);
  if (QVConfig::IsTouchMode()) {
    uiTouch->EnableY(false);
    yCD.Run(this, CoolDown(seconds, RefitWaits, [this](float fill) { SetYFill(fill); }));
  }
  StartBulletCD(seconds);
}

void UIGame::StartBulletCD(float seconds) {
  PATCHABLE(UIGame::StartBulletCD, seconds);
  bulletCD.Run(this, CoolDown(seconds, RefitLoads,
                              [this](float fill) { fill > 0 ? SetBulletCD(fill) : InitBulletRefit(); }));
}

void UIGame::DollCD(int dollIndex, float seconds) {
  PATCHABLE(UIGame::DollCD, dollIndex, seconds);
  if (dollIndex < 1 || dollIndex > static_cast<int>(dollArr.size())) return;
  Run(CoolDown(
      seconds, [dollIndex](const WeaponMgr& weapons) { return weapons.DollWait(dollIndex); },
      [shade = dollArr[dollIndex - 1]](float fill) {
        if (shade) shade->fill = fill;
      }));
}

void UIGame::SetDodgeFill(float fill) {
  PATCHABLE(UIGame::SetDodgeFill, fill);
  dodgeMask->fill = fill;
  if (QVConfig::IsTouchMode()) uiTouch->SetDodgeFill(fill);
}

void UIGame::SetXFill(float fill) {
  PATCHABLE(UIGame::SetXFill, fill);
  nailGunMask->fill = fill;
  if (QVConfig::IsTouchMode()) uiTouch->SetXFill(fill);
}

void UIGame::SetYFill(float fill) {
  PATCHABLE(UIGame::SetYFill, fill);
  uiTouch->SetYFill(fill);
}

void UIGame::SetBulletCD(float fill) {
  PATCHABLE(UIGame::SetBulletCD, fill);
  const Hero* hero = WhoChose();
  if (!hero) return;
  if (hero->weaponConfigRefit->weaponItemId == kBottle) {
    if (hero->weaponInfoRefit->bulletCount <= 0) zhiYuanPingPic->fill = 1 - fill;
    return;
  }
  const auto bullets = bulletGrid->Cells();
  for (std::size_t i = std::max(hero->weaponInfoRefit->bulletCount, 0); i < bullets.size(); ++i)
    if (auto* shade = bullets[i]->Child("shade")->Get<SpriteWidget>()) shade->fill = fill;
}

// --- The weapon that he chose

void UIGame::RefreshBulletRefit() {
  PATCHABLE(UIGame::RefreshBulletRefit);
  const Hero* hero = WhoChose();
  const std::uint32_t item = hero ? hero->weaponConfigRefit->weaponItemId : 0;
  const std::size_t style = item == kBottle ? 0 : item == kDolls ? 1 : 2;
  for (std::size_t i = 0; i < weaponStyle.size(); ++i) weaponStyle[i]->SetActive(hero && i == style);
  InitBulletRefit();
  if (const WeaponMgr* weapons = hero ? GameFacade::GetWeaponMgr() : nullptr) StartYCD(RefitLoads(*weapons));
}

void UIGame::InitBulletRefit() {
  PATCHABLE(UIGame::InitBulletRefit);
  const Hero* hero = WhoChose();
  if (!hero) return;
  const WeaponInfo& weapon = *hero->weaponInfoRefit;
  const std::uint32_t item = hero->weaponConfigRefit->weaponItemId;
  if (item == kDolls) return InitRefitDollInfo(weapon.bulletCapacity);
  if (item != kBottle) return InitRefitJuJiInfo(weapon.bulletCount, weapon.bulletCapacity);
  const auto row = hero->weaponConfigRefit->GetWeaponAttack(kBottleState);
  const int capacity = row ? row->bulletCapacity : 0;
  zhiYuanPingPic->fill = capacity > 0 ? weapon.bulletCount / static_cast<float>(capacity) : 0;
}

void UIGame::InitRefitDollInfo(int dolls) {
  PATCHABLE(UIGame::InitRefitDollInfo, dolls);
  for (int i = 0; i < static_cast<int>(dollArr.size()); ++i) {
    dollArr[i]->object().parent()->SetActive(i < dolls);
    if (i >= dolls) continue;
    dollArr[i]->fill = 0;
    GoCacheService::Instance()->InitDoll(i + 1);
  }
  if (auto* row = weaponStyle[1]->FirstInChildren<Grid>(true)) row->Reposition();
}

void UIGame::InitRefitJuJiInfo(int bullets, int capacity) {
  PATCHABLE(UIGame::InitRefitJuJiInfo, bullets, capacity);
  capacity = std::min(capacity, kMostBullets);
  Object& row = bulletGrid->object();
  while (static_cast<int>(row.children().size()) < capacity) {
    const auto index = std::to_string(row.children().size());
    CloneEntry(*bulletTemplate, &row)->name = index;
  }
  const BulletLayout& layout =
      QVConfig::IsTouchMode() ? LayoutFor(kBulletsTouch, capacity) : LayoutFor(kBullets, capacity);
  const Hero* hero = WhoChose();
  const bool shield = hero && hero->weaponConfigRefit->weaponItemId == kShield;
  int index = 0;
  for (Object* bullet : row.children()) {
    bullet->SetActive(index < capacity);
    auto *picture = bullet->Get<SpriteWidget>(), *shade = bullet->Child("shade")->Get<SpriteWidget>();
    for (SpriteWidget* widget : {picture, shade}) widget->SetSize(layout.icon.x, layout.icon.y);
    picture->spriteName = shield ? "shield" : "bullet";
    shade->spriteName = shield ? "shieldShade" : "bulletShade";
    shade->fill = index < bullets ? 0 : 1;
    ++index;
  }
  bulletGrid->maxPerLine = layout.perLine;
  bulletGrid->cellWidth = layout.cell.x;
  bulletGrid->cellHeight = layout.cell.y;
  bulletGrid->Reposition();
}

// --- Signs

void UIGame::DisplayEnegyCollection(bool flag) {
  PATCHABLE(UIGame::DisplayEnegyCollection, flag);
  enegyCollection->object().parent()->SetActive(flag);
}

void UIGame::RefreshEnegyCollection(float energy) {
  PATCHABLE(UIGame::RefreshEnegyCollection, energy);
  enegyCollection->text = Value(energy).ToText();
  DisplayEnegyCollection(energy > 0);
}

void UIGame::PlayNormalMotion(MotionNormal motion) {
  PATCHABLE(UIGame::PlayNormalMotion, motion);
  Object* camera = object().Child("黑白相机");
  if (!camera) return;
  if (motion == MotionNormal::展示黑白相机) camera->SetActive(true);
  if (motion == MotionNormal::隐藏黑白相机) camera->SetActive(false);
}

void UIGame::FocusSprite(Object* obj, bool isFocus, bool pickOn) {
  PATCHABLE(UIGame::FocusSprite, obj, isFocus, pickOn);
  if (!obj || obj->name != "itemFrame") return UIBase::FocusSprite(obj, isFocus, pickOn);
  if (Object* focus = obj->Child("focus")) focus->SetActive(isFocus);
  if (Object* normal = obj->Child("normal")) normal->SetActive(!isFocus);
}

// --- The edges of the screen

void UIGame::ShowMask(EMaskTyple kind, bool show) {
  PATCHABLE(UIGame::ShowMask, kind, show);
  const auto index = static_cast<std::size_t>(kind);
  if (index < maskTexture.size() && maskTexture[index]) maskTexture[index]->object().SetActive(show);
}

void UIGame::MaskMgr(bool show, EMaskTyple kind, float speed) {
  PATCHABLE(UIGame::MaskMgr, show, kind, speed);
  const auto index = static_cast<std::size_t>(kind);
  if (index >= maskTexture.size() || !maskTexture[index]) return;
  const bool pulses = maskInfoDic.contains(kind);
  if (!show && !pulses) return;
  ShowMask(kind, show);
  if (!show) return;
  maskInfoDic[kind] = speed;
  if (!pulses) Run(MaskEffect(kind));
}

Routine UIGame::MaskEffect(EMaskTyple kind) {
  PATCHABLE_ROUTINE(UIGame::MaskEffect, kind);
  const Ref<Widget> mask = maskTexture[static_cast<std::size_t>(kind)];
  const Color color = mask->color;
  for (float pulse = 0; mask && mask->object().activeSelf();) {
    mask->color = color.WithAlpha(color.a * (1 - std::abs(2 * pulse - 1)));
    co_await NextFrame{};
    pulse += FrameTime() * maskInfoDic[kind];
    if (pulse >= 1) pulse = 0;
  }
  if (mask) mask->color = color;
  maskInfoDic.erase(kind);
}

// --- Mediator

std::vector<std::string> UIGameMediator::ListNotificationInterests() const {
  PATCHABLE(UIGameMediator::ListNotificationInterests);
  return NamesOf(kAnswers);
}

void UIGameMediator::HandleNotification(const Notification& notification) {
  PATCHABLE(UIGameMediator::HandleNotification, notification);
  AnswerBy(kAnswers, Ui(), notification);
}

UIGame* UIGameMediator::Ui() const {
  PATCHABLE(UIGameMediator::Ui);
  return View<UIGame>();
}

}  // namespace QV
