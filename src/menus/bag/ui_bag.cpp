#include "menus/bag/ui_bag.h"

#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/tables/items.h"
#include "data/tables/table_service.h"
#include "data/text/localization_label.h"
#include "framework/helper/qv_helper.h"
#include "menus/bag/item_words.h"
#include "player/bag/bag_mgr.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

struct Tab {
  const char* name;           // of its button
  EItemType kind, alsoShows;  // kinds of items in the tab; twice the same for one kind
  bool hasPrice;
};
constexpr Tab kTabs[] = {
    {"道具", EItemType::消耗, EItemType::消耗, true},  {"料理", EItemType::料理, EItemType::料理, false},
    {"装备", EItemType::装备, EItemType::饰品, false}, {"材料", EItemType::材料, EItemType::材料, true},
    {"珍贵", EItemType::珍贵, EItemType::食谱, false},
};

const Tab* TabOf(EItemType kind) {
  const auto* tab = std::ranges::find(kTabs, kind, &Tab::kind);
  return tab == std::end(kTabs) ? nullptr : tab;
}

// The hint for using an item shows only in tabs with usable items.
void ShowHints(const Object* hints, bool usable) {
  constexpr std::tuple<const char*, std::uint32_t, std::uint32_t> kHints[] = {{"键鼠", 311007, 313055},
                                                                              {"手柄", 311008, 313056}};
  for (const auto& [device, use, others] : kHints)
    if (auto* hint = hints->Find<LocalizationLabel>(device)) hint->ShowText(usable ? use : others);
}

}  // namespace

void UIBag::Init(const Value::List& data) {
  maxTabIndex = static_cast<int>(tabArr.size()) - 1;
  InitItem();
  UITabNoChild::Init(data);
  RegisterMouseEvent(UseBtn.get());
}

void UIBag::InitItem() {
  const BagMgr* bag = GameFacade::GetBagMgr();
  itemDatas = bag ? bag->GetALLItemList() : BagMgr::Items();
  const SaveData* save = SceneProxy::CurrentSave();
  Money->text = QVHelper::BoldText(std::to_string(save ? save->playerData.goldCoin : 0));
}

EItemType UIBag::GetItemType(int tabIndex) const {
  return tabIndex >= 0 && tabIndex < std::ssize(kTabs) ? kTabs[tabIndex].kind : EItemType::None;
}

int UIBag::GetTabIndex(Object* obj) {
  for (int i = 0; obj && i < std::ssize(kTabs); ++i)
    if (obj->name == kTabs[i].name) return i;
  return -1;
}

std::vector<const ItemTable*> UIBag::GetItemTable(EItemType itemType) const {
  std::vector<const ItemTable*> rows;
  const Tab* tab = TabOf(itemType);
  for (const auto& item : itemDatas) {
    if (!tab || (item->itemType != tab->kind && item->itemType != tab->alsoShows)) continue;
    const ItemTable* row = TableService::GetItemTable(item->itemId);
    if (row && row->choosable != 0) rows.push_back(row);
  }
  return rows;
}

bool UIBag::SwitchTab(int tabIndex) {
  if (!UITabNoChild::SwitchTab(tabIndex)) return false;
  Describe(0);
  if (adapterTip) ShowHints(&adapterTip->object(), GetItemType(tabIndex) == EItemType::消耗);
  CreateItem(GetItemType(tabIndex));
  InteractiveUIInit(itemGrid->cells, true);
  return true;
}

void UIBag::CreateItem(EItemType itemType) {
  const std::uint32_t before = selectedItem ? selectedItem->id : 0;
  selectedItem = nullptr;
  itemGrid->Clear();
  for (const ItemTable* row : GetItemTable(itemType)) {
    auto& cell = itemGrid->Add<UIInteractiveItem>(row->name);
    ++cell.y;  // the tabs are the first row
    cell.id = row->id;
    cell.itemType = itemType;
    cell.itemTable = row;
    if (row->id == before) selectedItem = &cell;
  }
  const Tab* tab = TabOf(itemType);
  const bool hasPrice = tab && tab->hasPrice;
  const auto fill = [hasPrice](Object& row, UIInteractive& cell) {
    ShowItem(row, cell.id);
    SetText(&row, "number", Owned(cell.id));
    const int price = dynamic_cast<UIInteractiveItem&>(cell).itemTable->price;
    SetText(&row, "price", hasPrice ? std::to_string(price) : "");
  };
  const bool sameKind = std::exchange(shownKind_, itemType) == itemType;
  itemGrid->Show(fill, sameKind);
}

void UIBag::Describe(std::uint32_t id) {
  const ItemTable* row = id ? TableService::GetItemTable(id) : nullptr;
  ItemName->text = QVHelper::BoldText(NameOf(row));
  ItemText->text = AboutItem(row);
  if (row) ItemIcon->texture = QVConfig::GetItemTexture(id, row);
  ItemIcon->object().SetActive(row != nullptr);
  if (!row) UseBtn->SetActive(false);
}

void UIBag::PickOn(Object* obj) {
  UITabNoChild::PickOn(obj);
  auto* item = obj ? obj->Get<UIInteractiveItem>() : nullptr;
  if (!item) return;
  Describe(item->id);
  const bool usable = item->itemType == EItemType::消耗;
  selectedItem = usable ? item : nullptr;
  UseBtn->SetActive(usable);
}

void UIBag::HandleKeys() {
  if (InputService::CheckUIHandleXDown()) return AnimaButton(UseBtn.get(), [this] { UseItem(); });
  UITabNoChild::HandleKeys();
}

void UIBag::OnClick(Object* go) {
  if (!go || go != UseBtn.get()) return UITabNoChild::OnClick(go);
  if (CheckClickEffective()) AnimaButton(go, [this] { UseItem(); });
}

void UIBag::UseItem() {
  BagMgr* bag = GameFacade::GetBagMgr();
  if (!selectedItem || !bag) return;
  const std::uint32_t id = selectedItem->id;
  if (!bag->UseItemById(id) || IsClosed()) return;  // some items lead away from this screen
  Describe(0);
  InitItem();
  CreateItem(GetItemType(nowTabIndex));
  UIInteractive* again = itemGrid->CellOf(id);
  InteractiveUIInit(itemGrid->cells, !again);
  if (again) return HandleUIInteractive(again);
  Ask();  // the button now uses another item
}

}  // namespace QV
