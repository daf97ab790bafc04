// All ornaments of the game, and who of the hero and his partner wears which: a panel of the screen where both are
// equipped.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "ui/menu/ui_tab_child.h"

namespace QV {

struct OrnamentInfo;

class UIOrnamentCollection : public UITabChild {
 public:
  std::vector<Ref<Object>> vadEquiped, diruEquiped;  // what they wear, by slot, each with a picture "Icon"
  std::vector<Ref<UIInteractiveOrnament>> itemLeftList;  // buttons over these slots, named "Button"
  std::vector<Ref<Grid>> itemLists;                      // three rows
  Ref<Object> item;                                      // the pattern of their entries
  Ref<Object> choosePickOn;                              // marks the entry that is described
  Ref<Label> nameLabel, describeLabel;
  RECORD(UIOrnamentCollection, vadEquiped, diruEquiped, itemLeftList, itemLists, item, choosePickOn,
         nameLabel, describeLabel)

  void Init(UIBase& parent) override;
  void OpenUI() override;
  void Trigger(Object* obj) override;  // chooses an ornament, then who wears it
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;
  void OnHoverOver(Object* obj) override;
  void OnClick(Object* obj) override;

  void RefreshEquiped();
  void ChangeEquipedIcon(Object* obj, std::uint32_t id);
  void RefreshOrnament();
  void Describe(std::uint32_t id);  // 0: nothing
  void DisplayEquipedButton(bool flag);

 private:
  void ThinkAgain();  // about which ornament
  void Wear(const UIInteractiveOrnament& slot);

  std::uint32_t selectedItem = 0;  // to be worn by whom the player chooses next
  std::vector<Ref<UIInteractive>> itemRightList;
};

}  // namespace QV
