#include "menus/making/ui_making.h"

#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/tables/table_service.h"
#include "framework/helper/text.h"
#include "menus/bag/item_words.h"
#include "player/bag/bag_mgr.h"

namespace QV {

constexpr int kMaxPortions = 9999;
constexpr float kMaxNameWidth = 410;  // longer names are set smaller

void UIMaking::Init(const Value::List& data) {
  numTitleStr = Say("制作数量");
  costItem->SetActive(false);
  UITabNoChild::Init(data);
  RegisterMouseEvent(startButton.get());
}

// --- Products

std::vector<Making> UIMaking::Offers(int tab) const { return {}; }

bool UIMaking::SwitchTab(int tabIndex) {
  if (!UITabNoChild::SwitchTab(tabIndex)) return false;
  ShowOffers();
  return true;
}

void UIMaking::ShowOffers() {
  offers_ = Offers(nowTabIndex);
  chosen_ = 0;
  ShowCosts();
  list->Clear();
  for (const Making& one : offers_) list->Add(std::to_string(one.id)).id = one.id;
  list->Show([this](Object& row, UIInteractive& cell) {
    SetText(&row, "name", Say(std::ranges::find(offers_, cell.id, &Making::id)->name));
  });
  InteractiveUIInit(list->cells, true);
}

const Making* UIMaking::Chosen() const {
  const auto one = std::ranges::find(offers_, chosen_, &Making::id);
  return one == offers_.end() ? nullptr : &*one;
}

void UIMaking::PickOn(Object* obj) {
  UITabNoChild::PickOn(obj);
  const auto* cell = obj ? obj->Get<UIInteractive>() : nullptr;
  if (!cell || list->CellOf(cell->id) != cell) return;
  chosen_ = cell->id;
  ShowCosts();
}

// --- Costs

void UIMaking::ShowCosts() {
  for (Object* row : std::vector(costList->Cells())) Destroy(row);
  const Making* one = Chosen();
  const ItemTable* row = one ? TableService::GetItemTable(one->product.itemId) : nullptr;
  nameLabel->text = NameOf(row);
  const float size = std::min(1.0f, kMaxNameWidth / std::max(nameLabel->Width(), 1.0f));
  nameLabel->object().SetLocalScale({size, size, 1});
  describeLabel->text = AboutItem(row);
  picture->texture = row ? QVConfig::GetItemTexture(row->id, row) : nullptr;
  const BagMgr* bag = GameFacade::GetBagMgr();
  int portions = one && bag ? kMaxPortions : 0;
  if (portions) {
    for (const auto& cost : one->costs) {
      const auto item = bag->GetItemData(cost->itemId);
      const int held = item ? item->num : 0;
      ShowCost(*cost, held);
      if (cost->num > 0) portions = std::min(portions, held / cost->num);
    }
  }
  costList->Reposition();
  EnableNumber(portions);
}

void UIMaking::ShowCost(const ItemData& cost, int held) {
  Object* row = CloneEntry(*costItem, &costList->object());
  SetText(row, "name", NameOf(TableService::GetItemTable(cost.itemId)));
  SetText(row, "number", FormatText(Say("所需{0}/持有{1}"), {cost.num, held}));
  DisableWindowLabel(row, held < cost.num);
}

void UIMaking::EnableNumber(int most) {
  ActiveButton(startButton.get(), most > 0, true);
  UITabNoChild::EnableNumber(most);
}

std::vector<std::shared_ptr<ItemData>> UIMaking::Times(const std::vector<std::shared_ptr<ItemData>>& items,
                                                       int portions) {
  std::vector<std::shared_ptr<ItemData>> all;
  for (const auto& item : items)
    all.push_back(ItemData::Create(item->itemId, item->num * portions, item->itemType));
  return all;
}

// --- Making

void UIMaking::Begin() {
  const auto* button = startButton->Get<PointerTarget>();
  if (!button || !button->enabled()) return;
  PlayUISound(kChooseSound);
  AnimaButton(startButton.get(), [this] {
    if (Chosen()) StartMaking();
  });
}

void UIMaking::StartMaking() {}

void UIMaking::HandleKeys() {
  UITabNoChild::HandleKeys();
  if (InputService::CheckUIHandleXDown()) Begin();
}

void UIMaking::OnClick(Object* go) {
  if (!go || go != startButton.get()) return UITabNoChild::OnClick(go);
  if (CheckClickEffective()) Begin();
}

void UIMaking::Exchange(const std::vector<std::shared_ptr<ItemData>>& costs, const ItemData& made) {
  BagMgr* bag = GameFacade::GetBagMgr();
  const bool isPaid = bag && bag->Exchange(costs, {ItemData::Create(made.itemId, made.num, made.itemType)});
  if (IsClosed()) return;  // the story may have closed the screen
  if (isPaid)
    AddResult(FormatText(Say("{0}x{1}"), {NameOf(TableService::GetItemTable(made.itemId)), made.num}));
  ShowCosts();
}

void UIMaking::AddResult(const std::string& text) {
  makingResult = makingResult.empty() ? text : makingResult + Say("、") + text;
  resultLabel->text = makingResult;
}

}  // namespace QV
