// The menu over a running game: buttons in a ring, chosen by direction. The game pauses soon after the menu opens,
// until the menu closes.
#pragma once

#include "ui/screen/ui_base.h"

namespace QV {

class UIMenu : public UIBase {
 public:
  Ref<Object> btnIllustration, btnBag, btnRole, btnSetting, btnMap, btnNote;
  RECORD(UIMenu, btnIllustration, btnBag, btnRole, btnSetting, btnMap, btnNote)

  bool isFighting = false;  // only the settings can be opened

  void Init(const Value::List& data) override;
  void HandleKeys() override;
  using UIBase::HandleUIInteractive;
  UIInteractive* HandleUIInteractive(EDirection direction) override;
  bool CheckBack() override;
  void PauseDelay();

  void Trigger(Object* obj) override;
  void OnClick(Object* obj) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;

 private:
  bool IsUsable(const Object* button);
  Routine PauseLater();

  Vec2 way_;  // of the stick or keys, in the last frame
};

}  // namespace QV
