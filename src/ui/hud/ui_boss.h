// Shows the boss of the fight: name, level, life, shield and buffs. The boss passes itself when it opens the screen,
// and sends changes as notifications.
#pragma once

#include "ui/hud/hp_shield_slider.h"
#include "ui/screen/ui_base.h"

namespace engine {
class Grid;
}

namespace QV {

struct BuffInfo;
class RoleCharacter;

class UIBoss : public UIBase {
 public:
  Ref<HPShieldSlider> hPShieldSlider;
  Ref<Grid> list;  // of buffs
  Ref<Label> nameText, lvText;
  bool setLevel = false;  // keeps the level's text as it is
  RECORD(UIBoss, hPShieldSlider, list, nameText, lvText, setLevel)

  Ref<RoleCharacter> boss;

  void Init(const Value::List& data) override;  // data: the boss
  void InitMobile() override;
  void OnClosed() override;
  void DisplayUI(bool flag);

  // Rates are shares from 0 to 1.
  void UpdateHP(float BossHP);
  void UpdateHpDelay(float ratio);
  void UpdateShield(float shieldHP);
  void ReturnShield(float shieldHP);  // the shield grows again; its bar shows only when full

  void CreateBuff(const std::shared_ptr<BuffInfo>& buffInfo);

 private:
  void ShowName();
  Token listening_;
};

}  // namespace QV
