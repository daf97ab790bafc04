#include "menus/settings/ui_set_up.h"

#include <cmath>

#include "app/audio/audio_system.h"
#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "data/save/save_service.h"
#include "data/text/localization_label.h"
#include "engine/input/input.h"
#include "framework/helper/qv_helper.h"
#include "fx/flip_service.h"
#include "menus/start_game.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(UISetUp)

namespace {

constexpr std::uint32_t kTitleText = 50;
constexpr float kStep = 0.01f;     // of a slider, a frame
constexpr float kTouchRise = 350;  // of the left column, over what fingers do not need
constexpr Color kOpaque{1, 1, 1, 1};

UIService& Screens() { return *UIService::Instance(); }

bool IsButton(const Object* obj) { return obj->name == "返回" || obj->name == "home"; }

float WantedTurn() {
  const float stick = HandleInput::GetRightStickH();
  return stick != 0 ? stick : static_cast<float>(input::Held("C") - input::Held("Z"));
}

}  // namespace

void UISetUp::Init(const Value::List& data) {
  PATCHABLE(UISetUp::Init, data);
  frameName = "系统";
  frameIcon = "标题系统";
  UIFrame::Init(data);
  ShowTitle();
  if (Object* ground = object().Find("dark"))
    ground->SetActive(!cameraBlur);  // the blurred game is calm enough
  settingData = SaveService::Instance()->settingData;
  ShowSettings();
  ListenToControls();
  if (auto* version = QVHelper::FindChildNodeComponent<Label>(&object(), "Version"))
    version->text = QVConfig::setupConfig->GetPackageName();
  if (Object* back = object().Find("返回")) RegisterClick(back, "Close");
  if (Screens().IsOpened(UIName::UIMain)) backHome->SetActive(false);
  if (QVConfig::IsTouchMode()) {
    for (const auto& toggle : {vSync, fullScreen, windowScreen}) toggle->object().SetActive(false);
    left->SetLocalPosition(left->localPosition() + Vec3{0, kTouchRise, 0});
  }
  std::vector<Ref<UIInteractive>> cells;
  for (UIInteractive* cell : object().InChildren<UIInteractive>(true)) {
    RegisterAllEvent(cell);
    cells.emplace_back(cell);
  }
  if (!QVConfig::IsTouchMode()) InteractiveUIInit(cells, true);
}

// In the player's language, which can be changed here.
void UISetUp::ShowTitle() {
  PATCHABLE(UISetUp::ShowTitle);
  Object* label = topParent ? topParent->Find("title/label") : nullptr;
  if (!label) return;
  auto* text = label->GetOrAdd<LocalizationLabel>();
  text->bold = true;
  text->SetKey(ELanguage::一般UI, kTitleText);
  text->ShowText();
}

void UISetUp::ShowSettings() {
  PATCHABLE(UISetUp::ShowSettings);
  const auto show = [this](Slider& slider, Label& label, float volume) {
    slider.SetValue(volume * volumeOffset, false);
    label.text = Value(RoundFloat(slider.value())).ToText();
  };
  show(*volumeBgm, *volumeBgmLabel, settingData->volumeBgm);
  show(*volumeDialog, *volumeDialogLabel, settingData->volumeDialog);
  show(*volumeEffect, *volumeEffectLabel, settingData->volumeEffect);
  showHarm->SetValue(settingData->showHarm, false);
  vSync->SetValue(settingData->vSync, false);
  autoDialog->SetValue(settingData->autoDialog, false);
  (settingData->fullScreen ? fullScreen : windowScreen)->SetValue(true, false);
}

void UISetUp::ListenToControls() {
  PATCHABLE(UISetUp::ListenToControls);
  const auto listen = [this](auto& control, void (UISetUp::*changed)()) {
    control->changed.Add([this, changed](auto) { (this->*changed)(); });
  };
  listen(volumeBgm, &UISetUp::SetVolumeBgm);
  listen(volumeDialog, &UISetUp::SetVolumeDialog);
  listen(volumeEffect, &UISetUp::SetVolumeEffect);
  listen(showHarm, &UISetUp::SetShowHarm);
  listen(vSync, &UISetUp::SetVSync);
  listen(autoDialog, &UISetUp::SetAutoDialog);
  listen(fullScreen, &UISetUp::ScreenFull);
  listen(windowScreen, &UISetUp::ScreenWindow);
}

void UISetUp::OnClosed() {
  PATCHABLE(UISetUp::OnClosed);
  if (std::exchange(hasChange, false)) SaveService::Instance()->SaveSettingData();
  UIFrame::OnClosed();
}

void UISetUp::OnUpdate() {
  PATCHABLE(UISetUp::OnUpdate);
  if (!HearsKeys()) return;
  InputKey();
  if (InputService::CheckUIOK() && nowUIInteractive) nowUIInteractive->Use();
  if (InputService::CheckUICancel()) return Close(nullptr);
  const float turn = WantedTurn();
  auto* slider = nowUIInteractive ? nowUIInteractive->object().Get<Slider>() : nullptr;
  if (slider && turn != 0) slider->SetValue(slider->value() + (turn > 0 ? kStep : -kStep));
}

// --- Buttons and focus

// As if it was clicked: controls change, and OnClick hears of it.
void UISetUp::Trigger(Object* obj) {
  PATCHABLE(UISetUp::Trigger, obj);
  if (auto* target = obj->Get<PointerTarget>()) target->Send(PointerEvent::Click);
}

void UISetUp::OnClick(Object* obj) {
  PATCHABLE(UISetUp::OnClick, obj);
  PlayUISound(kChooseSound);
  if (obj->name == "home") BackHome();
}

void UISetUp::OnHoverOver(Object* obj) {
  PATCHABLE(UISetUp::OnHoverOver, obj);
  OnFocus(obj, true, false);
  PlayUISound(kMoveSound);
}

void UISetUp::OnHoverOut(Object* obj) {
  PATCHABLE(UISetUp::OnHoverOut, obj);
  OnFocus(obj, false, false);
}

void UISetUp::FocusScale(Object* obj, bool isFocus, bool pickOn) {
  PATCHABLE(UISetUp::FocusScale, obj, isFocus, pickOn);
  if (IsButton(obj)) UIFrame::FocusScale(obj, isFocus, pickOn);
}

void UISetUp::FocusSprite(Object* obj, bool isFocus, bool pickOn) {
  PATCHABLE(UISetUp::FocusSprite, obj, isFocus, pickOn);
  if (IsButton(obj)) return UIFrame::FocusSprite(obj, isFocus, pickOn);
  if (!obj->Get<Slider>()) return;
  if (auto* fill = QVHelper::FindChildNodeComponent<Widget>(obj, "fg"))
    fill->color = isFocus ? QVConfig::uiFocusColor : QVConfig::uiNormalColor;
  if (auto* knob = QVHelper::FindChildNodeComponent<Widget>(obj, "slider"))
    knob->color = isFocus ? kOpaque : QVConfig::uiNormalColor;
}

// --- Changes

void UISetUp::SetVolume(float& volume, const Slider& slider, Label& label) {
  PATCHABLE(UISetUp::SetVolume, volume, slider, label);
  volume = slider.value() / volumeOffset;
  label.text = Value(RoundFloat(slider.value())).ToText();
  hasChange = true;
}

void UISetUp::SetVolumeBgm() {
  PATCHABLE(UISetUp::SetVolumeBgm);
  SetVolume(settingData->volumeBgm, *volumeBgm, *volumeBgmLabel);
  AudioSystem::Get()->UpdateBgmVolum();
}

void UISetUp::SetVolumeDialog() {
  PATCHABLE(UISetUp::SetVolumeDialog);
  SetVolume(settingData->volumeDialog, *volumeDialog, *volumeDialogLabel);
  AudioSystem::Get()->UpdateDialogVolum();
}

void UISetUp::SetVolumeEffect() {
  PATCHABLE(UISetUp::SetVolumeEffect);
  SetVolume(settingData->volumeEffect, *volumeEffect, *volumeEffectLabel);
  AudioSystem::Get()->UpdateEffectVolum();
}

void UISetUp::SetShowHarm() {
  PATCHABLE(UISetUp::SetShowHarm);
  settingData->showHarm = showHarm->value();
  hasChange = true;
}

void UISetUp::SetVSync() {
  PATCHABLE(UISetUp::SetVSync);
  settingData->vSync = vSync->value();
  SaveService::Instance()->VSync();
  hasChange = true;
}

void UISetUp::SetAutoDialog() {
  PATCHABLE(UISetUp::SetAutoDialog);
  settingData->autoDialog = autoDialog->value();
  hasChange = true;
}

void UISetUp::SetScreen(const Toggle& toggle, bool full) {
  PATCHABLE(UISetUp::SetScreen, toggle, full);
  if (!toggle.value()) return;
  settingData->fullScreen = full;
  SaveService::Instance()->SetScreen();
  hasChange = true;
}

void UISetUp::ScreenFull() {
  PATCHABLE(UISetUp::ScreenFull);
  SetScreen(*fullScreen, true);
}

void UISetUp::ScreenWindow() {
  PATCHABLE(UISetUp::ScreenWindow);
  SetScreen(*windowScreen, false);
}

void UISetUp::ToggleShowHarm() {
  PATCHABLE(UISetUp::ToggleShowHarm);
  showHarm->SetValue(!showHarm->value());
}

void UISetUp::ToggleVSync() {
  PATCHABLE(UISetUp::ToggleVSync);
  vSync->SetValue(!vSync->value());
}

void UISetUp::ToggleAutoDialog() {
  PATCHABLE(UISetUp::ToggleAutoDialog);
  autoDialog->SetValue(!autoDialog->value());
}

float UISetUp::RoundFloat(float value) {
  PATCHABLE(UISetUp::RoundFloat, value);
  return std::nearbyint(value * 100) / 100;
}

void UISetUp::BackHome() {
  PATCHABLE(UISetUp::BackHome);
  AnimaButton(backHome.get(), [this] {
    Close(nullptr);
    const auto leave = [] {
      if (MapMgr* map = GameFacade::GetMapMgr()) map->DestroyMap(EGameMap::None);
      OpenTitle();
    };
    FlipService::Instance()->FadeScreenColorIn(leave, true);
  });
}

}  // namespace QV
