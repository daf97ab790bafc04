// What the player owns, in five tabs. Items can be used here.
#pragma once

#include "data/items/items.h"
#include "engine/ui/picture.h"
#include "engine/ui/scroll_view.h"
#include "ui/menu/row_list.h"
#include "ui/menu/ui_tab_no_child.h"

namespace QV {

class UIBag : public UITabNoChild {
 public:
  Ref<RowList> itemGrid;  // its rows have an "icon", a "name", a "number" and a "price"
  Ref<Label> ItemName, ItemText, Money;
  Ref<TextureWidget> ItemIcon;
  Ref<Object> UseBtn;
  RECORD(UIBag, itemGrid, ItemName, ItemText, Money, ItemIcon, UseBtn)

  Ref<UIInteractiveItem> selectedItem;               // the focused item, if it can be used
  std::vector<std::shared_ptr<ItemData>> itemDatas;  // contents of the bag, as shown

  void Init(const Value::List& data) override;
  bool SwitchTab(int tabIndex) override;
  int GetTabIndex(Object* obj) override;
  void HandleKeys() override;
  void PickOn(Object* obj) override;
  void OnClick(Object* go) override;

  void UseItem();
  EItemType GetItemType(int tabIndex) const;                             // kind of the tab's items
  std::vector<const ItemTable*> GetItemTable(EItemType itemType) const;  // items that the tab can show

 private:
  void InitItem();
  void CreateItem(EItemType itemType);
  void Describe(std::uint32_t id);  // 0: nothing

  EItemType shownKind_ = {};  // of the items in the list
};

}  // namespace QV
