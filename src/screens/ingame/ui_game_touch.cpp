#include "screens/ingame/ui_game_touch.h"

#include "app/host/game.h"
#include "app/input/input_service.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/items.h"
#include "data/enums/maps.h"
#include "data/enums/screens.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "screens/ingame/ui_game.h"
#include "screens/ingame/ui_game_info.h"
#include "screens/ingame/ui_game_item.h"
#include "screens/ingame/ui_game_skill.h"
#include "story/interaction/player_event_listener.h"
#include "ui/hud/over_fight.h"
#include "ui/screen/looks.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

// Returns the hero, or null while the player cannot control him.
static Hero* ControlledHero() {
  return InputService::DisablePlayerInput() ? nullptr : PlayerService::Instance()->Hero.get();
}

// Returns the weapon that the hero chose, or None.
static EItemId ChosenWeapon() {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  const auto weapon = hero ? hero->weaponConfigRefit : nullptr;
  return weapon ? static_cast<EItemId>(weapon->weaponItemId) : EItemId::None;
}

void UIGameTouch::Init(UIGame& screen) {
  uiGame = &screen;
  Display(false);
  touchJoystick->moved.Add([this](Vec2 speed) { TouchJoystickSpeed(speed); });
  touchJoystick->released.Add([this] { TouchJoystickEnd(); });
  screen.RegisterPress(&touchDodge->object(), "DodgeDown", this);
  screen.RegisterPress(&touchLB->object(), "LBDown", this);
  screen.RegisterPress(touchInteractive.get(), "InteractiveDown", this);
  screen.RegisterPress(touchG.get(), "GDown", this);
  screen.RegisterPress(touchRt.get(), "RtDown", this);
  screen.RegisterClick(touchMenu.get(), "OpenMenu", this);
  screen.RegisterPress(touchMinimap.get(), "SwitchMinimap", this);
  RefreshRefit();
}

void UIGameTouch::Display(bool flag) {
  QVConfig::touchControlsFlag = flag;
  SetScale(object(), flag ? 1 : 0);
}

void UIGameTouch::EnableInput(bool flag) { enabled = flag; }

// The controls take touches while the player has control, and while the game is paused for the prompt that waits for
// the time stop button. The other buttons then check for themselves whether they may act.
void UIGameTouch::OnUpdate() {
  if (auto* panel = object().Get<Panel>())
    panel->takesPointers = forPrompt || (enabled && PlayerService::Instance()->CheckControllable());
  RefreshInteractive();  // the character in reach may be gone
}

bool UIGameTouch::ShowsTimeStop() const { return QVConfig::touchControlsFlag && touchLB->object().active(); }

void UIGameTouch::DisplayQTECopy(bool flag) {
  if (!uiGame) return;  // null outside touch mode
  forPrompt = flag;
  Display(flag || !UIService::Instance()->FindOpen(&UIBase::hideInfoUI));
  touchCopy->SetActive(flag || MapMgr::currentMapType == EMapType::副本);
  uiGame->uiInfo->Missions().Show(!flag, OverFight::kPrompt);  // the prompt takes their place
  uiGame->RefreshVodEzizUI();
  if (flag) touchLB->object().SetActive(true);
}

void UIGameTouch::WaitForPrompt(bool waits) { forPrompt = waits; }

void UIGameTouch::RefreshType() {
  Display(!UIService::Instance()->FindOpen(&UIBase::hideInfoUI));
  touchCopy->SetActive(MapMgr::currentMapType == EMapType::副本);
  RefreshInteractive();
}

void UIGameTouch::RefreshRefit() {
  touchY->object().SetActive(ChosenWeapon() != EItemId::None);
  touchG->SetActive(ChosenWeapon() == EItemId::娃娃改装);
  RefreshSpecial();
}

void UIGameTouch::RefreshDiru(bool partnerOpen, bool timeStopOpen) {
  touchQ->object().SetActive(partnerOpen);
  touchLB->object().SetActive(timeStopOpen);
  RefreshSpecial();
}

void UIGameTouch::RefreshSpecial() {
  touchRt->SetActive(ChosenWeapon() == EItemId::守护之誓改装 || PlayerService::Instance()->VodEziz);
}

// Not for the partner, who has a button of her own.
void UIGameTouch::RefreshInteractive() {
  const InteractiveEvent* event = PlayerEventListener::GetCurrentEvent();
  touchInteractive->SetActive(event && !QVHelper::IsTimeSoul(event->pe.characterId));
}

void UIGameTouch::DisplayStopTime(bool flag) {
  touchNotTimeStop->SetActive(!flag);
  const VodEziz* partner = PlayerService::Instance()->VodEziz.get();
  const auto hers = flag && partner && partner->info ? partner->info->skill : nullptr;
  const auto picture = [this](ERoleState skill) { return skills->Find(UIGameSkill::PictureOf(skill)); };
  touchX->normal = touchX->pressed = hers ? picture(hers->xSkill) : defaultX;
  touchY->normal = touchY->pressed = hers ? picture(hers->ySkill) : defaultY;
  touchX->ShowPicture();
  touchY->ShowPicture();
  if (flag) {
    touchQ->object().SetActive(false);
    touchY->object().SetActive(true);
  } else {
    RefreshRefit();
    uiGame->RefreshVodEzizUI();
  }
}

// --- Cooldowns

void UIGameTouch::EnableDodge(bool flag) { dodgeDisable->object().SetActive(!flag); }

void UIGameTouch::EnableX(bool flag) { xDisable->object().SetActive(!flag); }

void UIGameTouch::EnableY(bool flag) { yDisable->object().SetActive(!flag); }

void UIGameTouch::SetDodgeFill(float fill) {
  dodgeDisable->fill = fill;
  EnableDodge(fill <= 0);
}

void UIGameTouch::SetXFill(float fill) {
  xDisable->fill = fill;
  EnableX(fill <= 0);
}

void UIGameTouch::SetYFill(float fill) {
  yDisable->fill = fill;
  EnableY(fill <= 0);
}

// --- Buttons

void UIGameTouch::TouchJoystickSpeed(Vec2 speed) {
  if (joystickBg)  // null when the game's screen was removed under the finger
    joystickBg->SetLocalRotation(Quat::AboutZ(QVGraphic::JoystickAxisAngle(speed.x, speed.y) - 90));
}

void UIGameTouch::TouchJoystickEnd() {
  if (joystickBg) joystickBg->SetLocalRotation({});
}

void UIGameTouch::DodgeDown() {
  auto* player = dynamic_cast<Player*>(PlayerService::Instance()->characterControlled.get());
  if (player && !InputService::DisablePlayerInput()) player->ReleaseDodge();
}

void UIGameTouch::InteractiveDown() {
  if (Hero* hero = PlayerService::Instance()->Hero.get()) hero->InteractiveResource();
}

void UIGameTouch::LBDown() { PlayerService::Instance()->StopTime(!StoppedTime::IsOn(), false); }

void UIGameTouch::GDown() {
  if (Hero* hero = ControlledHero()) hero->RtGAction();
}

void UIGameTouch::RtDown() {
  if (Hero* hero = ControlledHero()) hero->ReleaseSpecial();
}

void UIGameTouch::OpenMenu() {
  if (!InputService::DisablePlayerInput()) UIService::Instance()->OpenUI(UIName::UIMenu);
}

void UIGameTouch::SwitchMinimap() { showsMinimap ? HideMinimap() : ShowMinimap(); }

void UIGameTouch::ShowMinimap() {
  showsMinimap = true;
  Notify(QVEventType::UI_MINIMAP_DISPLAY, true);
}

void UIGameTouch::HideMinimap() {
  showsMinimap = false;
  Notify(QVEventType::UI_MINIMAP_DISPLAY, false);
}

// --- Items

void TouchItemSelector::OnCreate() {
  Listen(this, PointerEvent::Press, &TouchItemSelector::OnPointerDown);
  Listen(this, PointerEvent::Release, &TouchItemSelector::OnPointerUp);
}

void TouchItemSelector::OnPointerDown() {
  UIGameItem& items = *object().InParents<UIGame>()->uiItem;
  items.object().SetPosition(object().position());
  items.ShowItemInMobile();
  SetPictureColor(&object(), ScreenConfig::uiFocusColor);
}

// A tap uses nothing: the ring may have opened under the finger.
void TouchItemSelector::OnPointerUp() {
  const auto& finger = pointers::Current();
  if (finger.dragged && !finger.cancelled) object().InParents<UIGame>()->uiItem->UseItemOfId();
  OnDisable();
}

void TouchItemSelector::OnDisable() {
  const auto* ui = object().InParents<UIGame>();
  if (ui && ui->uiItem) ui->uiItem->Display(false);
  SetPictureColor(&object(), ScreenConfig::uiNormalColor);
}

}  // namespace QV
