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
  Ref<TextureWidget> itemIcon;  // picture of what the slot holds
  Ref<RowList> itemGrid;        // rows have an "icon" for items in use, a "name" and a "number"
  Ref<Object> itemParent;       // parent of the list, and of the text for an empty list
  Ref<Object> settingBtn, unloadBtn;
  RECORD(UIItemSetting, titleLabel, itemDescribe, itemIcon, itemGrid, itemParent, settingBtn, unloadBtn)

  void Init(UIBase& parent) override;
  void OpenUI() override;
  void CloseUI() override;
  void RefreshUI(const Value::List& data) override;  // data: true leaves the list where it is
  void PickOn(Object* obj) override;
  void Trigger(Object* obj) override;
  void OnClick(Object* obj) override;
  void OnXDown() override;
  void OnYDown() override;
  void Backspacing() override;

  void AnimaEquip(bool equipOrNot);
  void EquipItem(bool equipOrNot);  // true: puts the chosen item into the slot; false: empties the slot
  // Returns the items of the bag that fit a slot of that kind.
  std::vector<std::shared_ptr<ItemData>> GetItemData(EItemType itemType) const;

 private:
  void CreateItem(std::uint32_t itemId, EItemType itemType, bool staysThere);
  void Describe(std::uint32_t itemId);
  bool IsInUse(std::uint32_t itemId) const;          // in this slot, another pocket slot, or worn
  std::string HolderOf(std::uint32_t itemId) const;  // name of the character who has the item in use
  bool Change(UIInteractiveItem* chosen);  // null empties the slot; returns false when nothing changed
};

}  // namespace QV
