// The boss of the fight: name, level, life, shield and buffs. The boss opens it with itself, and tells it the rest by
// notifications.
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
  bool setLevel = false;  // the level's text stays as it is
  RECORD(UIBoss, hPShieldSlider, list, nameText, lvText, setLevel)

  Ref<RoleCharacter> boss;

  void Init(const Value::List& data) override;  // the boss
  void InitMobile() override;                   // the missions make room
  void OnClosed() override;
  void DisplayUI(bool flag);

  // Shares from 0 to 1
  void UpdateHP(float BossHP);
  void UpdateHpDelay(float ratio);
  void UpdateShield(float shieldHP);
  void ReturnShield(float shieldHP);  // it grows again; broken until it is full

  void CreateBuff(const std::shared_ptr<BuffInfo>& buffInfo);

 private:
  void ShowName();
  Token listening_;
};

}  // namespace QV
