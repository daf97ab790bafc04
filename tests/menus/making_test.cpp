// Cooking, alchemy and trade: what the player pays and gets, also when he is interrupted.
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "engine/ui/scroll_view.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "menus/making/ui_alchemy.h"
#include "menus/making/ui_cooking.h"
#include "menus/trade/ui_deal.h"
#include "tests/menus/items.h"

using namespace QV;

namespace {

// Fixture for the kitchen, the alchemy and the trade. Trade opens the screen with a prepared
// stock, Move sets goods aside in it, and Press and Answer send keys as a player would.
struct MakingTest : ItemsTest {
  static constexpr int kTrader = 102;

  // A reference into the save, so a test sets the purse by assigning to it. It stays bound to the
  // save that exists when the fixture is built.
  int& gold = state->saveData->playerData.goldCoin;
  static std::shared_ptr<ItemData> Some(std::uint32_t id, int count) {
    // Id 0 stands for gold and gets its kind here, without a lookup in the item table.
    const EItemType kind = id ? TableService::Instance()->GetItemtypeByItemId(id) : EItemType::金币;
    return ItemData::Create(id, count, kind);
  }
  // The same id can stand in two lists of one screen, so the cell's x has to match as well. Goods
  // of the trader are picked at column 0, flour from the bag at column 1.
  static void Choose(UIBase& screen, std::uint32_t id, int column = 0) {
    // Runs over a copy, because the handler may rebuild the screen's list while the loop still
    // refers to a cell of it.
    for (const auto& cell : std::vector(screen.interactives))
      if (cell && cell->id == id && cell->x == column) return screen.HandleUIInteractive(cell.get());
    ADD_FAILURE() << "There is no " << id;
  }
  // Opens the trade with these goods of the trader, and this bargaining skill of the player.
  UIDeal& Trade(std::initializer_list<std::shared_ptr<ItemData>> goods, int bargaining = 0) {
    // The list replaces the whole stock, so a second call in the same test starts from full goods
    // again. Stock and skill are set before the screen opens.
    state->saveData->dealData.GetInfo(kTrader)->itemDatas = goods;
    state->saveData->characterStyle.kanJia = bargaining;
    return *Open<UIDeal>(UIName::UIDeal, {kTrader});
  }
  static void Move(UIDeal& trade, std::uint32_t id, int count, int column = 0) {
    Choose(trade, id, column);
    // The number starts at 1, so moving 3 pieces means adding 2.
    trade.ChangeNumber(count - 1);
    trade.Trigger(trade.buyBtn.get());
    Frame(30);
  }
  static void Press(const std::string& key) {
    for (const bool down : {true, false}) Send({.name = key, .down = down});
  }
  static void Answer(bool yes) {
    EXPECT_TRUE(UIService::IsGlobalOpened());
    for (int press = 0; press < 2; ++press) Press(yes ? "F" : "Escape");  // a double press counts once
    Frame(30);
  }
};

}  // namespace

TEST_F(MakingTest, AnExchangeIsWholeOrDoesNotHappen) {
  constexpr int kMost = std::numeric_limits<int>::max();
  using Items = BagMgr::Items;
  // Each case starts with three of 20 and 100 gold. Two parts of 2 make 4, which is more than 3
  // although either part alone would pass. Paying 101 and getting 50 would end at 49, yet it is
  // refused, because the price must be there beforehand. Adding the largest int to 100 gold would
  // overflow.
  const struct {
    const char* what;
    Items given, got;
    bool done;
  } cases[] = {
      {"paid", {Some(20, 2), Some(0, 30)}, {Some(40, 1)}, true},
      {"one is missing", {Some(20, 2), Some(21, 1)}, {Some(40, 1)}, false},
      {"too many in two parts", {Some(20, 2), Some(20, 2)}, {Some(40, 1)}, false},
      {"too dear", {Some(20, 1), Some(0, 101)}, {Some(40, 1)}, false},
      {"paid from what he gets", {Some(0, 101)}, {Some(0, 50)}, false},
      {"more than can be counted", {Some(20, 1)}, {Some(0, kMost)}, false},
      {"the same back", {Some(20, 3)}, {Some(20, 3)}, true},
  };
  for (const auto& [what, given, got, done] : cases) {
    // The cases share one save, so the bag and the purse are put back before each.
    state->saveData->bagData.items.clear();
    Give({20}, 3);
    gold = 100;
    // A refused exchange must leave exactly these numbers. For the paid case they become 70 gold,
    // one of 20 and one of 40.
    std::map<std::uint32_t, int> expected{{0, 100}, {20, 3}, {21, 0}, {40, 0}};
    if (done) {
      for (const auto& item : given) expected[item->itemId] -= item->num;
      for (const auto& item : got) expected[item->itemId] += item->num;
    }
    EXPECT_EQ(Bag().Exchange(given, got), done) << what;
    // Id 0 is compared with the purse, the other ids with the bag.
    for (const auto& [id, count] : expected) EXPECT_EQ(id ? Count(id) : gold, count) << what << " " << id;
  }
}

TEST_F(MakingTest, ADishIsPaidForWhenItIsDone) {
  Give({201, 211}, 10);  // the recipe, and chestnuts: three for each dish
  Give({203, 204});
  auto* screen = Open<UICooking>(UIName::UICooking);
  ASSERT_TRUE(screen);
  EXPECT_EQ(screen->interactives.size(), 1u);  // the other dishes are stewed, in another tab
  auto& pot = *screen->cookingAnimation;
  // Dish 38 is the failed one and 16 the roasted chestnuts. A press after one second is too early,
  // and without a press the dish fails as well; a press 3 frames after the shine succeeds.
  const struct {
    double wait;  // seconds until he presses, from the start or from the right moment
    bool atTheMoment, presses;
    std::uint32_t dish;
    int count;
  } cases[] = {{1, false, true, 38, 1}, {0.05, true, true, 16, 2}, {6, false, false, 38, 1}};
  // The expected stock goes 10, 7, 13 in the first round, 7, 13 in the second and 10, 16 in the
  // third.
  int chestnuts = 10;
  for (const auto& [wait, atTheMoment, presses, dish, count] : cases) {
    // Adds to the number shown, so a round relies on it standing at 1 when it begins.
    screen->ChangeNumber(count - 1);
    for (int press = 0; press < 2; ++press) screen->OnClick(screen->startButton.get());
    Frame(10);
    ASSERT_TRUE(screen->IsCooking());
    if (atTheMoment)
      while (!pot.isShine) Frame();
    Frame(static_cast<int>(wait * 60));
    screen->Close(nullptr);  // has no effect while he cooks
    EXPECT_FALSE(screen->SwitchTab(1));
    // The ingredients are still in the bag while the pot is on. They leave it together with the
    // arrival of the dish, and a failed dish costs the same three chestnuts.
    EXPECT_EQ(Count(211), chestnuts);
    const int had = Count(dish);
    if (presses) pot.CookingResult();
    Frame(120);
    EXPECT_FALSE(screen->IsCooking());
    EXPECT_EQ(Count(dish) - had, count) << dish;
    EXPECT_EQ(Count(211), chestnuts -= 3 * count);
    Give({211}, 6);
    chestnuts += 6;
    screen->PickOn(&screen->interactives[0]->object());
  }
  EXPECT_EQ(screen->makingResult, "失败的料理x1、烤栗子x2、失败的料理x1");

  // Closing through the service works even while he cooks, unlike the screen's own Close. Since
  // nothing has been paid by then, the 16 chestnuts must all be left.
  screen->OnClick(screen->startButton.get());
  Frame(10);
  ASSERT_TRUE(screen->IsCooking());
  UIService::Instance()->CloseUI(UIName::UICooking);  // as the story does
  Frame(400);
  EXPECT_EQ(Count(211), chestnuts);
}

TEST_F(MakingTest, AlchemyOffersWhatTheBagAndTheChapterAllow) {
  Give({215}, 7);
  auto* screen = Open<UIAlchemy>(UIName::UIAlchemy);
  ASSERT_TRUE(screen);
  // The number stops at what the bag can pay: one product takes two of 215, so 7 of them allow 3
  // and leave 1.
  screen->ChangeNumber(100);
  EXPECT_EQ(screen->chooseNum, 3);
  for (int press = 0; press < 2; ++press) screen->OnClick(screen->startButton.get());  // counts once
  Frame(30);
  EXPECT_EQ(Count(40), 3);
  EXPECT_EQ(Count(215), 1);
  // With a single 215 left, a start makes nothing and the count stays at 3.
  screen->OnClick(screen->startButton.get());
  Frame(30);
  EXPECT_EQ(Count(40), 3);

  // Asks the screen anew at each call, so the second answer reflects the chapter set in between.
  const auto advanced = [&] { return screen->Offers(2).size(); };
  const std::size_t before = advanced();
  state->saveData->currentChapter = EChapter::第一章;
  EXPECT_EQ(advanced(), before + 1);
}

TEST_F(MakingTest, TheStoryMayCloseTheScreenThatGivesAnItem) {
  // Closes all screens as soon as the bag reports a change. That report comes while the making or
  // buying method is still running, so the method must get to its end although its own screen has
  // been closed.
  struct Story : Mediator {
    Story() : Mediator("story") {}
    std::vector<std::string> ListNotificationInterests() const override {
      return {QVEventType::CV_ITEM_REFRESH};
    }
    void HandleNotification(const Notification&) override { UIService::Instance()->CloseAll(); }
  };
  Give({215}, 2);
  gold = 100;
  Game::Get()->RegisterMediator(std::make_shared<Story>());
  Open<UIAlchemy>(UIName::UIAlchemy)->StartMaking();
  EXPECT_EQ(Count(40), 1);
  EXPECT_FALSE(UIService::Instance()->IsOpened(UIName::UIAlchemy));
  UIDeal& trade = Trade({Some(20, 5)});
  Move(trade, 20, 1);
  trade.Buying();
  EXPECT_EQ(Count(20), 1);
  EXPECT_FALSE(UIService::Instance()->IsOpened(UIName::UIDeal));
}

TEST_F(MakingTest, BargainingCountsOnWhatIsBought) {
  Give({214}, 3);  // 5 gold each
  gold = 200;
  // Bargaining lowers what is paid for parts and leaves the sale alone: three flours bring 7 with
  // a skill of 70 too. A skill of 9 changes nothing, so 100 for parts less 7 for flour stays at
  // 93. From 100 on the parts are free, and 200 doesn't turn the price into a gain.
  const struct {
    int bargaining, parts, flour, plain, paid;  // a part costs 10
  } cases[] = {{0, 3, 0, -30, -30},    {25, 3, 0, -30, -24},  {40, 10, 0, -100, -61},
               {70, 10, 0, -100, -31}, {100, 10, 0, -100, 0}, {200, 10, 0, -100, 0},
               {70, 0, 3, 7, 7},       {9, 10, 3, -93, -93},  {0, 21, 0, -210, -210}};
  for (const auto& [bargaining, parts, flour, plain, paid] : cases) {
    // No trade is settled here, so the purse stays at 200 and the same three flours serve two
    // cases.
    UIDeal& trade = Trade({Some(20, 30)}, bargaining);
    if (parts) Move(trade, 20, parts);
    if (flour) Move(trade, 214, flour, 1);
    // The text shows the price before bargaining, while cost_Money_Wait holds what will be paid.
    EXPECT_EQ(trade.cost_Money->text, QVHelper::BoldText(std::to_string(plain)));
    EXPECT_EQ(trade.cost_Money_Wait, paid) << bargaining;
    // A price equal to the purse would still do. In the last case 210 exceeds 200, so there is no
    // deal.
    EXPECT_EQ(trade.is_Deal, paid >= -gold);
  }
}

// By the second press, the button means something else.
TEST_F(MakingTest, TheSecondOfTwoQuickPressesWastesNothing) {
  input::Send({.kind = InputEvent::Kind::PadAdded, .name = "Xbox", .id = 1});
  // With full life the item would have no effect, and the first press would change nothing.
  hero->info->attr.HP = 1;
  // There is one piece of 40, so after the first press the second could fall on 90. In the kitchen
  // the first press can start the pot and the second could end it too early, at the cost of three
  // chestnuts.
  const struct {
    UIName screen;
    std::uint32_t used, kept;
  } cases[] = {{UIName::UIBag, 40, 90}, {UIName::UICooking, 201, 211}};
  for (const auto& [screen, used, kept] : cases) {
    Give({used});
    Give({kept}, 3);
    Open<UIBase>(screen);
    Frame(30);
    for (int press = 0; press < 2; ++press) {
      Press("West");
      Frame(16);
    }
    Frame(90);
    EXPECT_EQ(Count(kept), 3) << nameOf(screen);
    UIService::Instance()->CloseUI(screen);
  }
}

TEST_F(MakingTest, QuickClicksMoveTheChosenGoodsOnly) {
  UIDeal& trade = Trade({Some(20, 3), Some(40, 1)});
  // Collects what is set aside by id, so the comparison also fails when a good that nobody chose
  // has come along.
  const auto aside = [&] {
    std::map<std::uint32_t, int> all;
    for (const auto& item : trade.shangRen_item_wait) all[item->itemId] = item->num;
    return all;
  };
  const auto click = [](int times) {
    while (times-- > 0) {
      Click({0, 110});
      Frame(5);
    }
    Frame(30);
  };
  Choose(trade, 20);
  // Three pieces are there for four clicks. The fourth must not reach 40, which is next in the
  // stock.
  click(4);
  ASSERT_EQ(aside(), (std::map<std::uint32_t, int>{{20, 3}}));
  click(2);
  EXPECT_EQ(aside()[40], 1) << "the second click has put it back";
}

TEST_F(MakingTest, AListStaysWhereThePlayerScrolledWhenGoodsMove) {
  Give({214}, 3);
  UIDeal& trade = Trade({});
  // Fills the trader's list directly to make it long enough to scroll. Ids without a row in the
  // item table are skipped.
  for (std::uint32_t id = 1; id < 40; ++id)
    if (TableService::GetItemTable(id))
      trade.shangRen_item.push_back(ItemData::Create(id, 1, EItemType::材料));
  // The goods were added behind the screen's back, so the list has to be built again.
  trade.CreateListByTab();
  auto* view = trade.deal_List[0]->object().InParents<ScrollView>();
  view->ScrollBy({0, 200});
  // Without a scrolled list the comparison below would prove nothing.
  ASSERT_GT(view->value().y, 0);
  const float before = view->object().localPosition().y;
  Move(trade, 214, 1, 1);
  EXPECT_NEAR(view->object().localPosition().y, before, 1);
  // Another tab begins at the top.
  trade.SwitchTab(2);
  EXPECT_EQ(view->value().y, 0);
}

TEST_F(MakingTest, GoodsChangeHandsWhenTheTradeIsSettled) {
  Give({214}, 3);
  gold = 100;
  UIDeal* trade = &Trade({Some(20, 5), Some(40, 1)});
  // Reads the first entry of the saved stock, so the goods under test must be listed first.
  const auto stock = [&] { return state->saveData->dealData.GetInfo(kTrader)->itemDatas[0]->num; };
  const auto expect = [&](int parts, int flour, int purse) {
    EXPECT_EQ(Count(20), parts);
    EXPECT_EQ(stock(), 5 - parts);
    EXPECT_EQ(Count(214), flour);
    EXPECT_EQ(gold, purse);
  };
  Move(*trade, 20, 9);  // more than the trader has: moves all
  EXPECT_EQ(trade->shangRen_item_wait[0]->num, 5);
  Move(*trade, 20, 3, 1);  // and back again
  Move(*trade, 214, 3, 1);
  // Setting aside changes neither the bag nor the saved stock nor the purse.
  expect(0, 3, 100);
  trade->Close(nullptr);
  expect(0, 3, 100);

  trade = &Trade({Some(20, 5)});
  Move(*trade, 20, 2);
  Move(*trade, 214, 3, 1);
  trade->DealAction();
  Frame(30);
  Answer(false);
  expect(0, 3, 100);
  // After the refusal the goods are still set aside, so the same trade can be asked for again
  // without moving them.
  for (int press = 0; press < 2; ++press) trade->DealAction();
  Frame(30);
  Answer(true);
  // Two parts cost 20 and three flours bring 7, which leaves 100 - 20 + 7 = 87.
  expect(2, 0, 87);
  trade->DealAction();  // there is nothing left to settle
  Frame(30);
  Answer(true);
  expect(2, 0, 87);
}

TEST_F(MakingTest, ATradersStockComesAgainEachDayButNotWhatIsUnique) {
  constexpr std::uint32_t kOnce = 75, kDaily = 40;
  gold = 1000;
  // Opens the screen anew at each call, because opening is what brings the stock up to date. Goods
  // that are not listed count as 0.
  const auto left = [&](std::uint32_t id) {
    auto* trade = Open<UIDeal>(UIName::UIDeal, {kTrader});
    const int index = UIDeal::GetIndexByItemId(id, trade->shangRen_item);
    return index < 0 ? 0 : trade->shangRen_item[index]->num;
  };
  int& today = state->saveData->currentDay;
  EXPECT_EQ(left(kDaily), 0);  // the trader comes tomorrow
  today = 1;
  EXPECT_EQ(left(kDaily), 15);
  EXPECT_EQ(left(kOnce), 1);
  auto* trade = Open<UIDeal>(UIName::UIDeal, {kTrader});
  for (const std::uint32_t id : {kOnce, kDaily}) Move(*trade, id, 1);
  trade->Buying();
  // Opening again on the same day does not refill the stock.
  EXPECT_EQ(left(kDaily), 14);
  today = 2;
  EXPECT_EQ(left(kDaily), 15);
  EXPECT_EQ(left(kOnce), 0);
  OpenData& open = state->saveData->openData;
  // A trader who is shut out has nothing to offer. Letting him in again on the same day doesn't
  // bring the goods back; the next day does.
  open.SetTraderAllow(kTrader, false);
  EXPECT_EQ(left(kDaily), 0);
  open.SetTraderAllow(kTrader, true);
  EXPECT_EQ(left(kDaily), 0);
  today = 3;
  EXPECT_EQ(left(kDaily), 15);
  EXPECT_EQ(left(22), 3);  // unique goods are not restocked
}
