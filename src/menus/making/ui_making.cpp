#include "menus/making/ui_making.h"

#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/tables/table_service.h"
#include "engine/core/patch.h"
#include "framework/helper/text.h"
#include "menus/bag/item_words.h"
#include "player/bag/bag_mgr.h"

namespace QV {

constexpr int kMostPortions = 9999;
constexpr float kNameWidth = 410;  // longest name on one line, in layout units

void UIMaking::Init(const Value::List& data) {
  numTitleStr = Say("制作数量");
  if (costItem) costItem->SetActive(false);
  UITabNoChild::Init(data);
  if (startButton) RegisterMouseEvent(startButton.get());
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
  if (!list) return;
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
  if (!cell || !list || list->CellOf(cell->id) != cell) return;
  chosen_ = cell->id;
  ShowCosts();
}

// --- Costs

void UIMaking::ShowCosts() {
  if (!costList) return;
  for (Object* row : std::vector(costList->Cells())) Destroy(row);
  const Making* one = Chosen();
  const ItemTable* row = one ? TableService::GetItemTable(one->product.itemId) : nullptr;
  if (nameLabel) {
    nameLabel->text = NameOf(row);
    const float size = std::min(1.0f, kNameWidth / std::max(nameLabel->Width(), 1.0f));
    nameLabel->object().SetLocalScale({size, size, 1});
  }
  if (describeLabel) describeLabel->text = AboutItem(row);
  if (picture) picture->texture = row ? QVConfig::GetItemTexture(row->id, row) : nullptr;
  const BagMgr* bag = GameFacade::GetBagMgr();
  int portions = one && bag ? kMostPortions : 0;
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
  if (!costItem) return;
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
  const auto* button = startButton ? startButton->Get<PointerTarget>() : nullptr;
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

void UIMaking::AddResult(const std::string& text) {
  makingResult = makingResult.empty() ? text : makingResult + Say("、") + text;
  if (resultLabel) resultLabel->text = makingResult;
}

}  // namespace QV
