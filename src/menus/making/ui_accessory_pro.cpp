#include "menus/making/ui_accessory_pro.h"

#include "app/input/input_service.h"
#include "data/enums/game.h"
#include "data/tables/table_service.h"
#include "engine/ui/picture.h"
#include "menus/bag/item_words.h"
#include "player/bag/bag_mgr.h"

namespace QV {

void UIAccessoryPro::Init(const Value::List& data) {
  UIFrame::Init(data);
  ActiveButton(startMaking.get(), false, true);
  CreateAccessoriesList();
}

void UIAccessoryPro::CreateAccessoriesList() {
  const BagMgr* bag = GameFacade::GetBagMgr();
  accessoryGrid->Clear();
  for (const auto& item : bag ? bag->GetItemListByType(EItemType::饰品) : BagMgr::Items())
    if (const ItemTable* row = TableService::GetItemTable(item->itemId); row && row->choosable)
      accessoryGrid->Add(row->name).id = row->id;
  accessoryGrid->Show([](Object& row, UIInteractive& cell) { ShowItem(row, cell.id); });
  InteractiveUIInit(accessoryGrid->cells, true);
}

void UIAccessoryPro::HandleKeys() {
  if (InputService::CheckUIHandleXDown()) return Restruct();
  UIFrame::HandleKeys();
}

void UIAccessoryPro::OnClick(Object* go) {}
void UIAccessoryPro::Restruct() {}
void UIAccessoryPro::DoRestruct() {}

}  // namespace QV
