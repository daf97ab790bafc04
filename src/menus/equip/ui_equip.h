// All weapons to which the hero's own can be refitted. He can take one that he owns.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "ui/menu/ui_tab_child.h"

namespace QV {

class UIEquip : public UITabChild {
 public:
  Ref<Object> vadWeapon, diruKnife;  // Y switches between these views
  Ref<Label> ItemName, ItemText;
  Ref<Object> equipParent, equipTemplate;  // "icon", and "未获得" for weapons that he does not own
  Ref<Object> choosePickOn;                // marks the focused weapon
  RECORD(UIEquip, vadWeapon, diruKnife, ItemName, ItemText, equipParent, equipTemplate, choosePickOn)

  std::vector<Ref<UIInteractive>> itemRightList;
  bool isDiruKnife = false;  // the partner's view is shown

  void OpenUI() override;
  void Trigger(Object* obj) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;
  void OnHoverOver(Object* obj) override;
  void OnHoverOut(Object* obj) override;
  void OnClick(Object* obj) override;
  void OnYUp() override;

  void FollowDevice();  // updates the text when the device has changed: it names the buttons
  void RefreshEquip();  // shows what he carries now
  void equipReiftWeapon(Object* obj);

 private:
  void CreateList();
  void Describe(std::uint32_t id);
  bool forPad_ = false;
};

}  // namespace QV
