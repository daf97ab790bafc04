// All ornaments of the game, and which of them the hero and his partner wear. A panel of the screen UIRoleConfig.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "ui/menu/ui_tab_child.h"

namespace QV {

struct OrnamentInfo;

class UIOrnamentCollection : public UITabChild {
 public:
  std::vector<Ref<Object>> vadEquiped, diruEquiped;      // worn ornaments by slot, each with a picture "Icon"
  std::vector<Ref<UIInteractiveOrnament>> itemLeftList;  // buttons over the slots, named "Button"
  std::vector<Ref<Grid>> itemLists;                      // three rows
  Ref<Object> item;                                      // pattern of an ornament's entry
  Ref<Object> choosePickOn;                              // marks the described entry
  Ref<Label> nameLabel, describeLabel;
  RECORD(UIOrnamentCollection, vadEquiped, diruEquiped, itemLeftList, itemLists, item, choosePickOn,
         nameLabel, describeLabel)

  void Init(UIBase& parent) override;
  void OpenUI() override;
  void Trigger(Object* obj) override;  // chooses an ornament, then the slot that gets it
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;
  void OnHoverOver(Object* obj) override;
  void OnClick(Object* obj) override;

  void RefreshEquiped();
  void ChangeEquipedIcon(Object* obj, std::uint32_t id);
  void RefreshOrnament();
  void Describe(std::uint32_t id);  // 0: nothing
  void DisplayEquipedButton(bool flag);

 private:
  void ReturnToOrnaments();  // another one can be chosen
  void Wear(const UIInteractiveOrnament& slot);

  std::uint32_t selectedItem = 0;  // ornament that waits for a slot; 0: none
  std::vector<Ref<UIInteractive>> itemRightList;
};

}  // namespace QV
