// All weapons that the hero's own can be refitted to. He takes one of those that he has.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "ui/menu/ui_tab_child.h"

namespace QV {

class UIEquip : public UITabChild {
 public:
  Ref<Object> vadWeapon, diruKnife;  // Y changes between these views
  Ref<Label> ItemName, ItemText;
  Ref<Object> equipParent, equipTemplate;  // "icon", and "未获得" over what he does not have
  Ref<Object> choosePickOn;                // stands on the focused one
  RECORD(UIEquip, vadWeapon, diruKnife, ItemName, ItemText, equipParent, equipTemplate, choosePickOn)

  std::vector<Ref<UIInteractive>> itemRightList;
  bool isDiruKnife = false;  // the partner's view shows

  void OpenUI() override;
  void Trigger(Object* obj) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;
  void OnHoverOver(Object* obj) override;
  void OnHoverOut(Object* obj) override;
  void OnClick(Object* obj) override;
  void OnYUp() override;

  void FollowDevice();  // the text says which button to press
  void RefreshEquip();  // what he carries now
  void equipReiftWeapon(Object* obj);

 private:
  void CreateList();
  void Describe(std::uint32_t id);
  bool forPad_ = false;
};

}  // namespace QV
