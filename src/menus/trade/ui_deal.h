// Trade: the trader's goods are on the left, the player's on the right. Goods that the player moves to the other side
// are set aside there, in another colour. When he settles, all of them and the gold change hands at once; until then,
// the bag and the trader's stock do not change.
//
//   UIService::Instance()->OpenUI(UIName::UIDeal, {102});   the trader's character id
#pragma once

#include "data/items/trade.h"
#include "ui/menu/row_list.h"
#include "ui/menu/ui_tab_no_child.h"

namespace QV {

class UIDeal : public UITabNoChild {
 public:
  using Items = std::vector<std::shared_ptr<ItemData>>;

  Ref<Label> bussinessNameLabel;
  std::vector<Ref<RowList>> deal_List;  // the trader's column, and the player's
  Ref<Label> surplus_Money;             // the player's gold
  Ref<Label> cost_Money;                // gold for the player; negative when he pays
  Ref<Label> discount_Money;            // the same, after bargaining
  Ref<Object> confirm_Money;
  Ref<Object> buyBtn, sellBtn;                                      // move the chosen goods to the other side
  Color waitColor{218 / 255.0f, 166 / 255.0f, 54 / 255.0f, 1};      // colour of goods set aside
  Color waitFocusColor{150 / 255.0f, 89 / 255.0f, 74 / 255.0f, 1};  // the same, with the focus
  RECORD(UIDeal, bussinessNameLabel, deal_List, surplus_Money, cost_Money, discount_Money, confirm_Money,
         buyBtn, sellBtn, waitColor, waitFocusColor)

  int nowBusinessMan = 0;
  int cost_Money_Wait = 0;  // gold for the player; negative when he pays
  bool is_Deal = false;     // the player has enough gold
  std::shared_ptr<DealInfo> dealInfo;
  Items shangRen_item, player_item;                    // what each side keeps
  Items shangRen_item_wait, player_item_wait;          // what each side gives
  std::uint32_t selectedItemId = 0;                    // item of the row that had the focus last
  int selectedCharacter = -1, selectedItemIndex = -1;  // the column and row that had the focus last

  void Init(const Value::List& data) override;
  bool SwitchTab(int tabIndex) override;
  void HandleKeys() override;
  void PickOn(Object* obj) override;
  void Trigger(Object* obj) override;
  void OnClick(Object* go) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;

  void InitPlayerBag();  // resets both sides, with nothing set aside
  void CreateListByTab();
  void ItemMove(Items& listFrom, Items& listTo, std::uint32_t itemId, int number);
  void MoneyChange();
  void DealAction();                                                     // asks the player, and settles
  void Buying();                                                         // settles
  static int GetIndexByItemId(std::uint32_t itemId, const Items& list);  // -1 when it is not in the list

  struct Source;  // one of the four lists

 private:
  void RefreshStock();
  void FillStock(int today);
  void CreateItemList(const Source& source, EItemType itemType);
  void ShowRow(Object& row, const UIInteractiveItem& cell);
  void FocusAgain();
  void Move();  // moves the chosen goods

  int shownTab_ = -1;  // the tab whose goods the columns show
};

}  // namespace QV
