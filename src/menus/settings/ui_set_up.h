// The settings. Changes take effect at once, and are saved when the screen closes.
#pragma once

#include "engine/ui/bars.h"
#include "engine/ui/controls.h"
#include "ui/menu/ui_frame.h"

namespace QV {

struct SettingData;

class UISetUp : public UIFrame {
 public:
  float volumeOffset = 0.5f;  // position of a slider for volume 1
  Ref<Toggle> showHarm, vSync, autoDialog;
  Ref<Toggle> fullScreen, windowScreen;  // one of them is on
  Ref<Object> backHome;                  // button to the title; hidden at the title
  Ref<Object> left, right;               // the two columns
  Ref<Label> volumeBgmLabel, volumeDialogLabel, volumeEffectLabel;
  Ref<Slider> volumeBgm, volumeDialog, volumeEffect;
  RECORD(UISetUp, volumeOffset, showHarm, vSync, autoDialog, fullScreen, windowScreen, backHome, left, right,
         volumeBgmLabel, volumeDialogLabel, volumeEffectLabel, volumeBgm, volumeDialog, volumeEffect)

  std::shared_ptr<SettingData> settingData;  // the settings of SaveService
  bool hasChange = false;

  void Init(const Value::List& data) override;
  void OnClosed() override;
  void OnPause(bool paused) override;  // a phone ends programs in the background without a word
  void OnQuit() override;

  void Trigger(Object* obj) override;
  void OnHoverOver(Object* obj) override;
  void OnHoverOut(Object* obj) override;
  void OnClick(Object* obj) override;
  void FocusScale(Object* obj, bool isFocus, bool pickOn) override;
  void FocusSprite(Object* obj, bool isFocus, bool pickOn) override;

  // --- Called when a control was changed
  void SetVolumeBgm();
  void SetVolumeDialog();
  void SetVolumeEffect();
  void SetShowHarm();
  void SetVSync();
  void SetAutoDialog();
  void ScreenFull();
  void ScreenWindow();
  void ToggleShowHarm();
  void ToggleVSync();
  void ToggleAutoDialog();

  void BackHome();  // returns to the title
  float RoundFloat(float value);

 private:
  bool SaveChanges();  // returns false when that fails
  void ShowTitle();
  void ShowSettings();
  void SetVolume(float& volume, const Slider& slider, Label& label);
  void SetFlag(bool& flag, const Toggle& toggle);
  void SetScreen(const Toggle& toggle, bool full);
};

}  // namespace QV
