#include "menus/settings/ui_set_up.h"

#include <cmath>

#include "app/audio/audio_system.h"
#include "data/config/qv_config.h"
#include "data/enums/languages.h"
#include "data/enums/screens.h"
#include "data/save/save_service.h"
#include "data/text/localization_label.h"
#include "fx/flip_service.h"
#include "menus/start_game.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr std::uint32_t kTitleText = 50, kFailureTitle = 81, kNotSavedText = 94, kHomeTitle = 313029,
                        kHomeText = 313034;
constexpr float kTouchOffset = 350;  // of the left column: touch mode needs no controls above it
constexpr Color kOpaque{1, 1, 1, 1};

UIService& Screens() { return *UIService::Instance(); }

bool IsButton(const Object* obj) { return obj && (obj->name == "返回" || obj->name == "home"); }

struct Volume {
  Ref<Slider> UISetUp::*slider;
  Ref<Label> UISetUp::*label;
  float SettingData::*setting;
  void (UISetUp::*changed)();
};
constexpr Volume kVolumes[] = {
    {&UISetUp::volumeBgm, &UISetUp::volumeBgmLabel, &SettingData::volumeBgm, &UISetUp::SetVolumeBgm},
    {&UISetUp::volumeDialog, &UISetUp::volumeDialogLabel, &SettingData::volumeDialog,
     &UISetUp::SetVolumeDialog},
    {&UISetUp::volumeEffect, &UISetUp::volumeEffectLabel, &SettingData::volumeEffect,
     &UISetUp::SetVolumeEffect},
};

struct Switch {
  Ref<Toggle> UISetUp::*toggle;
  bool SettingData::*setting;
  bool onWhen;  // value of the setting while the toggle is on
  void (UISetUp::*changed)();
};
constexpr Switch kSwitches[] = {
    {&UISetUp::showHarm, &SettingData::showHarm, true, &UISetUp::SetShowHarm},
    {&UISetUp::vSync, &SettingData::vSync, true, &UISetUp::SetVSync},
    {&UISetUp::autoDialog, &SettingData::autoDialog, true, &UISetUp::SetAutoDialog},
    {&UISetUp::fullScreen, &SettingData::fullScreen, true, &UISetUp::ScreenFull},
    {&UISetUp::windowScreen, &SettingData::fullScreen, false, &UISetUp::ScreenWindow},
};

void Flip(Toggle& toggle) { toggle.SetValue(!toggle.value()); }

}  // namespace

void UISetUp::Init(const Value::List& data) {
  UIFrame::Init(data);
  ShowTitle();
  if (Object* ground = object().Find("dark"))
    ground->SetActive(!cameraBlur);  // the dark background is only needed without blur
  settingData = SaveService::Instance()->settingData;
  ShowSettings();
  SetText(&object(), "Version", QVConfig::setupConfig->GetPackageName());
  if (Screens().IsOpened(UIName::UIMain)) backHome->SetActive(false);
  if (!QVConfig::IsTouchMode()) return;
  for (const auto& toggle : {vSync, fullScreen, windowScreen}) toggle->object().SetActive(false);
  left->SetLocalPosition(left->localPosition() + Vec3{0, kTouchOffset, 0});
}

// Changes with the language, which can be switched on this screen.
void UISetUp::ShowTitle() {
  Object* label = topParent ? topParent->Find("title/label") : nullptr;
  if (!label) return;
  auto* text = label->GetOrAdd<LocalizationLabel>();
  text->bold = true;
  text->SetKey(ELanguage::一般UI, kTitleText);
  text->ShowText();
}

void UISetUp::ShowSettings() {
  for (const Volume& row : kVolumes) {
    const Ref<Slider>& slider = this->*row.slider;
    slider->SetValue(*settingData.*row.setting * volumeOffset, false);
    (this->*row.label)->text = Value(RoundFloat(slider->value())).ToText();
    slider->changed.Add([this, &row](float) { (this->*row.changed)(); });
  }
  for (const Switch& row : kSwitches) {
    const Ref<Toggle>& toggle = this->*row.toggle;
    toggle->SetValue(*settingData.*row.setting == row.onWhen, false);
    toggle->changed.Add([this, &row](bool) { (this->*row.changed)(); });
  }
}

bool UISetUp::SaveChanges() {
  hasChange = hasChange && !SaveService::Instance()->SaveSettingData();
  return !hasChange;
}

void UISetUp::OnPause(bool paused) {
  if (paused) SaveChanges();
}
void UISetUp::OnQuit() { SaveChanges(); }

void UISetUp::OnClosed() {
  if (!SaveChanges()) Screens().ShowMessage(kFailureTitle, kNotSavedText);
  UIFrame::OnClosed();
}

// --- Buttons and focus

void UISetUp::Trigger(Object* obj) {
  PlayUISound(kChooseSound);
  if (obj == backHome.get()) BackHome();
}

void UISetUp::OnClick(Object* obj) { UIFrame::OnClick(obj); }

void UISetUp::OnHoverOver(Object* obj) {
  OnFocus(obj, true, false);
  PlayUISound(kMoveSound);
}

void UISetUp::OnHoverOut(Object* obj) { OnFocus(obj, false, false); }

void UISetUp::FocusScale(Object* obj, bool isFocus, bool pickOn) {
  if (IsButton(obj)) UIFrame::FocusScale(obj, isFocus, pickOn);
}

void UISetUp::FocusSprite(Object* obj, bool isFocus, bool pickOn) {
  if (IsButton(obj)) return UIFrame::FocusSprite(obj, isFocus, pickOn);
  if (!obj || !obj->Get<Slider>()) return;
  if (auto* fill = obj->Find<Widget>("fg"))
    fill->color = isFocus ? QVConfig::uiFocusColor : QVConfig::uiNormalColor;
  if (auto* knob = obj->Find<Widget>("slider")) knob->color = isFocus ? kOpaque : QVConfig::uiNormalColor;
}

// --- Changes

void UISetUp::SetVolume(float& volume, const Slider& slider, Label& label) {
  volume = slider.value() / volumeOffset;
  label.text = Value(RoundFloat(slider.value())).ToText();
  hasChange = true;
}

void UISetUp::SetVolumeBgm() {
  SetVolume(settingData->volumeBgm, *volumeBgm, *volumeBgmLabel);
  AudioSystem::Get()->UpdateBgmVolum();
}

void UISetUp::SetVolumeDialog() {
  SetVolume(settingData->volumeDialog, *volumeDialog, *volumeDialogLabel);
  AudioSystem::Get()->UpdateDialogVolum();
}

void UISetUp::SetVolumeEffect() {
  SetVolume(settingData->volumeEffect, *volumeEffect, *volumeEffectLabel);
  AudioSystem::Get()->UpdateEffectVolum();
}

void UISetUp::SetFlag(bool& flag, const Toggle& toggle) {
  flag = toggle.value();
  hasChange = true;
}

void UISetUp::SetShowHarm() { SetFlag(settingData->showHarm, *showHarm); }

void UISetUp::SetVSync() {
  SetFlag(settingData->vSync, *vSync);
  SaveService::Instance()->VSync();
}

void UISetUp::SetAutoDialog() { SetFlag(settingData->autoDialog, *autoDialog); }

void UISetUp::SetScreen(const Toggle& toggle, bool full) {
  if (!toggle.value()) return;
  settingData->fullScreen = full;
  SaveService::Instance()->SetScreen();
  hasChange = true;
}

void UISetUp::ScreenFull() { SetScreen(*fullScreen, true); }

void UISetUp::ScreenWindow() { SetScreen(*windowScreen, false); }

void UISetUp::ToggleShowHarm() { Flip(*showHarm); }

void UISetUp::ToggleVSync() { Flip(*vSync); }

void UISetUp::ToggleAutoDialog() { Flip(*autoDialog); }

float UISetUp::RoundFloat(float value) { return std::nearbyint(value * 100) / 100; }

void UISetUp::BackHome() {
  AnimaButton(backHome.get(), [this] {
    const auto leave = [self = Ref<UISetUp>(this)] {
      if (self) self->Close(nullptr);
      FlipService::Instance()->FadeScreenColorIn(OpenTitle, true);
    };
    Screens().ShowGlobalTip(
        Say(kHomeTitle), Say(kHomeText), leave, [] {}, true);
  });
}

}  // namespace QV
