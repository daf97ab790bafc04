#include "menus/trade/ui_deal.h"

#include <cmath>
#include <limits>

#include "app/host/game.h"
#include "app/input/input_service.h"
#include "data/enums/game.h"
#include "data/tables/config_data.h"
#include "data/tables/table_service.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "framework/logger.h"
#include "menus/bag/item_words.h"
#include "menus/item_lists.h"
#include "player/bag/bag_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr int kTrader = 0, kPlayer = 1, kSettle = 2;  // columns
constexpr float kDiscountPerLevel = 0.1f;             // of bargaining

const std::vector<EItemType> kTabs[] = {
    {EItemType::消耗, EItemType::材料}, {EItemType::消耗}, {EItemType::材料}};

int PriceOf(std::uint32_t itemId) {
  const ItemTable* row = TableService::GetItemTable(itemId);
  return row ? std::max(row->price, 0) : 0;
}

int ToInt(std::int64_t gold) {
  constexpr std::int64_t kMost = std::numeric_limits<int>::max();
  return static_cast<int>(std::clamp(gold, -kMost, kMost));
}

// Adds to the entry of the same item, or makes one.
void Add(const ItemData& item, int number, UIDeal::Items& to) {
  const int known = UIDeal::GetIndexByItemId(item.itemId, to);
  if (known < 0)
    to.push_back(ItemData::Create(item.itemId, number, item.itemType));
  else
    to[known]->num += number;
}

// Returns the basket without empty entries, which stay there after goods were put back.
UIDeal::Items WithoutEmpty(UIDeal::Items basket) {
  std::erase_if(basket, [](const auto& item) { return item->num <= 0; });
  return basket;
}

}  // namespace

struct UIDeal::Source {
  Items UIDeal::*items;
  int column;
  bool pending;
  int divisor;  // the price is divided by it
  Items UIDeal::*to;
};
// In order of display. The last value is the list to which the goods can be moved.
static constexpr UIDeal::Source kSources[] = {
    {&UIDeal::shangRen_item, kTrader, false, 1, &UIDeal::shangRen_item_wait},
    {&UIDeal::player_item, kPlayer, false, 2, &UIDeal::player_item_wait},
    {&UIDeal::shangRen_item_wait, kPlayer, true, 1, &UIDeal::shangRen_item},
    {&UIDeal::player_item_wait, kTrader, true, 2, &UIDeal::player_item},
};
static const UIDeal::Source& SourceOf(const UIInteractiveItem& row) {
  return *std::ranges::find_if(kSources, [&](const UIDeal::Source& source) {
    return source.column == row.x && source.pending == row.exchanging;
  });
}

void UIDeal::Init(const Value::List& data) {
  numTitleStr = Say("选择数量");
  maxTabIndex = static_cast<int>(tabArr.size()) - 1;
  nowBusinessMan = data.empty() ? 0 : data[0].As<int>();
  bussinessNameLabel->text = QVHelper::BoldText(Say(TableService::GetCharacterName(nowBusinessMan)));
  SaveData* save = SceneProxy::CurrentSave();
  dealInfo = save ? save->dealData.GetInfo(nowBusinessMan) : std::make_shared<DealInfo>();
  RefreshStock();
  InitPlayerBag();
  sellBtn->SetActive(false);                              // it has the place of buyBtn
  RegisterAllEvent(confirm_Money->Get<UIInteractive>());  // may get the first focus
  UITabNoChild::Init(data);
  for (const Ref<Object>& button : {buyBtn, sellBtn}) RegisterMouseEvent(button.get());
  MoneyChange();
}

// --- Stock

// The stock is renewed once a day. Unique goods are not: what is left of them stays.
void UIDeal::RefreshStock() {
  const SaveData* save = SceneProxy::CurrentSave();
  const int today = save ? save->currentDay : 0;
  if (today != dealInfo->refreshDay) FillStock(today);
  if (!save || save->openData.CheckTraderAllow(nowBusinessMan)) return;
  for (const auto& item : dealInfo->itemDatas)  // without a permit, common goods are gone until the next day
    if (!std::ranges::count(dealInfo->uniqueItemDatas, item)) item->num = 0;
}

void UIDeal::FillStock(int today) {
  const auto* row = ConfigDataManager::GetDataById<DealTable>(static_cast<std::uint32_t>(nowBusinessMan));
  if (!row) return;
  dealInfo->itemDatas = ReadItems(row->itemIdNum).value_or(Items());
  if (!dealInfo->uniqueDeal && !row->uniqueItem.empty())
    dealInfo->uniqueItemDatas = ReadItems(row->uniqueItem).value_or(Items());
  auto& stock = dealInfo->itemDatas;
  stock.insert(stock.end(), dealInfo->uniqueItemDatas.begin(), dealInfo->uniqueItemDatas.end());
  dealInfo->money = row->money;
  dealInfo->refreshDay = today;
}

void UIDeal::InitPlayerBag() {
  for (Items* items : {&shangRen_item, &player_item, &shangRen_item_wait, &player_item_wait}) items->clear();
  const SaveData* save = SceneProxy::CurrentSave();
  if (!save) return;
  if (save->openData.CheckTraderAllow(nowBusinessMan))
    for (const auto& item : dealInfo->itemDatas) Add(*item, item->num, shangRen_item);
  if (const BagMgr* bag = GameFacade::GetBagMgr())
    for (const EItemType kind : {EItemType::消耗, EItemType::材料})
      for (const auto& item : bag->GetItemListByType(kind)) Add(*item, item->num, player_item);
  surplus_Money->text = QVHelper::BoldText(std::to_string(save->playerData.goldCoin));
}

bool UIDeal::SwitchTab(int tabIndex) {
  if (!UITabNoChild::SwitchTab(tabIndex)) return false;
  CreateListByTab();
  return true;
}

void UIDeal::CreateListByTab() {
  if (nowTabIndex < 0) return;
  const bool sameTab = std::exchange(shownTab_, nowTabIndex) == nowTabIndex;
  for (const auto& column : deal_List) column->Clear();
  for (const EItemType kind : kTabs[nowTabIndex])
    for (const Source& source : kSources) CreateItemList(source, kind);
  for (const auto& column : deal_List)
    column->Show(
        [this](Object& row, UIInteractive& cell) { ShowRow(row, dynamic_cast<UIInteractiveItem&>(cell)); },
        sameTab);
  FocusAgain();
}

void UIDeal::CreateItemList(const Source& source, EItemType itemType) {
  for (const auto& item : this->*source.items) {
    if (item->itemType != itemType || item->num <= 0) continue;
    auto& row = deal_List.at(source.column)->Add<UIInteractiveItem>(std::to_string(item->itemId));
    row.id = item->itemId;
    row.x = source.column;
    row.itemType = itemType;
    row.exchanging = source.pending;
    row.itemTable = TableService::GetItemTable(item->itemId);
  }
}

void UIDeal::ShowRow(Object& row, const UIInteractiveItem& cell) {
  const Source& source = SourceOf(cell);
  const int index = GetIndexByItemId(cell.id, this->*source.items);
  if (index < 0) return;
  const auto& item = (this->*source.items)[index];
  const std::string price = std::to_string(PriceOf(cell.id) / source.divisor);
  const std::string texts[] = {std::to_string(cell.y + 1), NameOf(TableService::GetItemTable(cell.id)),
                               std::to_string(item->num), FormatText(Say("金{0}"), {price})};
  for (int i = 0; i < 4; ++i) {
    auto* label = row.Find<Label>("Label" + std::to_string(i + 1));
    if (!label) continue;
    label->text = texts[i];
    if (source.pending) label->color = waitColor;
  }
}

// Puts the focus where it was, or else to the top of that column.
void UIDeal::FocusAgain() {
  std::vector<Ref<UIInteractive>> cells;
  for (const auto& column : deal_List) cells.insert(cells.end(), column->cells.begin(), column->cells.end());
  cells.emplace_back(confirm_Money->Get<UIInteractive>());
  const int column = selectedCharacter, row = selectedItemIndex;
  InteractiveUIInit(cells, column < 0);
  if (column < 0 || SwitchToUIInteractive(column, row)) return;
  for (const int x : {column, kTrader, kPlayer, kSettle})
    if (SwitchToUIInteractive(x, 0)) return;
}

int UIDeal::GetIndexByItemId(std::uint32_t itemId, const Items& list) {
  const auto found = std::ranges::find(list, itemId, &ItemData::itemId);
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

// --- Choosing

void UIDeal::PickOn(Object* obj) {
  UITabNoChild::PickOn(obj);
  const auto* row = obj ? obj->Get<UIInteractiveItem>() : nullptr;
  if (!row) return;
  selectedItemId = row->id;
  selectedCharacter = row->x;
  selectedItemIndex = row->y;
  buyBtn->SetActive(row->x == kTrader);
  sellBtn->SetActive(row->x == kPlayer);
  if (auto* about = object().Find<Label>("about"))
    about->text = AboutItem(TableService::GetItemTable(row->id));
  const Items& items = this->*SourceOf(*row).items;
  const int index = GetIndexByItemId(row->id, items);
  EnableNumber(index < 0 ? 0 : items[index]->num);
}

void UIDeal::Trigger(Object* obj) {
  if (obj && obj == confirm_Money.get()) return DealAction();
  AnimaButton(obj, [this] {
    const std::uint32_t item = selectedItemId;
    Move();
    if (selectedItemId == item) AllowRepeat();  // each click moves some more, and nothing is paid yet
  });
}

void UIDeal::Move() {
  const auto* row =
      selectedCharacter < 0
          ? nullptr
          : dynamic_cast<UIInteractiveItem*>(interactiveUIMap.At(selectedCharacter, selectedItemIndex));
  if (!row) return;
  const Source& source = SourceOf(*row);
  ItemMove(this->*source.items, this->*source.to, row->id, chooseNum);
  PlayUISound(kChooseSound);
}

void UIDeal::ItemMove(Items& listFrom, Items& listTo, std::uint32_t itemId, int number) {
  const int from = GetIndexByItemId(itemId, listFrom);
  if (from < 0 || listFrom[from]->num <= 0) return;
  ItemData& item = *listFrom[from];
  number = std::clamp(number, 1, item.num);
  item.num -= number;
  Add(item, number, listTo);
  CreateListByTab();
  MoneyChange();
}

void UIDeal::OnClick(Object* go) {
  const bool button = go && (go == confirm_Money.get() || go == buyBtn.get() || go == sellBtn.get());
  if (!button) return UITabNoChild::OnClick(go);
  if (CheckClickEffective()) Trigger(go);
}

void UIDeal::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  UITabNoChild::OnFocus(obj, isFocus, pickOn);
  const auto* row = obj ? obj->Get<UIInteractiveItem>() : nullptr;
  if (pickOn && row && row->exchanging) SetTextColor(obj, isFocus ? waitFocusColor : waitColor);
}

void UIDeal::HandleKeys() {
  UITabNoChild::HandleKeys();
  if (InputService::CheckUIHandleXDown()) DealAction();
}

// --- Settling

void UIDeal::MoneyChange() {
  std::int64_t buy = 0, sell = 0;
  for (const auto& item : WithoutEmpty(shangRen_item_wait))
    buy += std::int64_t{PriceOf(item->itemId)} * item->num;
  for (const auto& item : WithoutEmpty(player_item_wait))
    sell += std::int64_t{PriceOf(item->itemId)} * item->num / 2;
  const SaveData* save = SceneProxy::CurrentSave();
  const int level =
      save ? static_cast<int>(std::floor(static_cast<float>(save->characterStyle.kanJia) * 0.1f)) : 0;
  cost_Money->text = QVHelper::BoldText(std::to_string(ToInt(sell - buy)));
  const bool bargained = buy > 0 && level != 0;
  if (bargained) {
    const float share = 1 + static_cast<float>(level) * -kDiscountPerLevel;
    const float price = share * static_cast<float>(buy);
    buy = std::max<std::int64_t>(static_cast<std::int64_t>(std::ceil(price)), 0);
  }
  cost_Money_Wait = ToInt(sell - buy);
  discount_Money->object().SetActive(bargained);
  discount_Money->text = std::to_string(cost_Money_Wait);
  is_Deal = save && std::int64_t{save->playerData.goldCoin} + std::min(cost_Money_Wait, 0) >= 0;
  ActiveButton(confirm_Money.get(), is_Deal, false);
}

void UIDeal::DealAction() {
  AnimaButton(confirm_Money.get(), [this] {
    MoneyChange();
    UIService& screens = *UIService::Instance();
    if (is_Deal)
      return screens.ShowGlobalTip(
          Say("确认交易"), Say("是否确定交易？"), WhileThere(this, [this] { Buying(); }),
          [] { QVLogger::Log("取消交易"); }, true);
    InputService::Instance()->Viberate();
    screens.ShowMessage("交易失败", "金币不足");
  });
}

// Takes bought goods from the stock, renewable ones first. Returns what it took, and how many.
static std::vector<std::pair<std::shared_ptr<ItemData>, int>> Take(const UIDeal::Items& bought,
                                                                   const UIDeal::Items& stock) {
  std::vector<std::pair<std::shared_ptr<ItemData>, int>> taken;
  for (const auto& wanted : bought) {
    int left = wanted->num;
    for (const auto& item : stock) {
      const int number = item->itemId == wanted->itemId ? std::min(left, item->num) : 0;
      if (number <= 0) continue;
      item->num -= number;
      left -= number;
      taken.emplace_back(item, number);
    }
  }
  return taken;
}

void UIDeal::Buying() {
  BagMgr* bag = GameFacade::GetBagMgr();
  MoneyChange();
  const Items bought = WithoutEmpty(shangRen_item_wait), sold = WithoutEmpty(player_item_wait);
  if (!bag || (bought.empty() && sold.empty())) return;
  Items given = sold, got = bought;
  const auto gold = ItemData::Create(0, std::abs(cost_Money_Wait), EItemType::金币);
  if (cost_Money_Wait != 0) (cost_Money_Wait > 0 ? got : given).push_back(gold);

  // The trader's side changes first: listeners of the exchange must find both sides up to date.
  const auto taken = Take(bought, dealInfo->itemDatas);
  const bool wasUnique = dealInfo->uniqueDeal;
  for (const auto& [item, number] : taken)
    if (std::ranges::count(dealInfo->uniqueItemDatas, item)) dealInfo->uniqueDeal = true;
  dealInfo->money -= cost_Money_Wait;
  if (bag->Exchange(given, got)) {
    if (!given.empty()) Notify(QVEventType::CV_TIPITEM_REMOVE, given);
  } else {
    for (const auto& [item, number] : taken) item->num += number;
    dealInfo->uniqueDeal = wasUnique;
    dealInfo->money += cost_Money_Wait;
  }
  if (IsClosed()) return;  // the story may have closed the screen
  InitPlayerBag();
  CreateListByTab();
  MoneyChange();
}

}  // namespace QV
