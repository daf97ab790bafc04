// The tab of the role screen that fills one slot of a character: a weapon, something for the pocket, an ornament.
#pragma once

#include "data/items/items.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "ui/menu/row_list.h"
#include "ui/menu/ui_tab_child.h"

namespace QV {

class UIItemSetting : public UITabChild {
 public:
  Ref<Label> titleLabel, itemDescribe;
  Ref<TextureWidget> itemIcon;  // of what the slot holds
  Ref<RowList> itemGrid;        // its rows have an "icon" for what is in use, a "name" and a "number"
  Ref<Object> itemParent;       // of the list, and of the words that there is nothing
  Ref<Object> settingBtn, unloadBtn;
  RECORD(UIItemSetting, titleLabel, itemDescribe, itemIcon, itemGrid, itemParent, settingBtn, unloadBtn)

  void Init(UIBase& parent) override;
  void OpenUI() override;
  void CloseUI() override;
  void RefreshUI(const Value::List& data) override;
  void PickOn(Object* obj) override;
  void Trigger(Object* obj) override;
  void OnClick(Object* obj) override;
  void OnXDown() override;
  void OnYDown() override;
  void Backspacing() override;

  void AnimaEquip(bool equipOrNot);
  void EquipItem(bool equipOrNot);  // or takes off what is there
  // What of the bag fits a slot of that kind.
  std::vector<std::shared_ptr<ItemData>> GetItemData(EItemType itemType) const;

 private:
  void CreateItem(std::uint32_t itemId, EItemType itemType);
  void Describe(std::uint32_t itemId);
  bool InUse(std::uint32_t itemId) const;  // here, or where it cannot be taken from
  bool Change(UIInteractiveItem* chosen);  // null: takes off. False when nothing changed
};

}  // namespace QV
