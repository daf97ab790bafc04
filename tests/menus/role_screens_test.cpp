// The screens for the bag, equipment, skills and improvements.
#include "data/enums/equipment.h"
#include "data/enums/players.h"
#include "data/enums/screens.h"
#include "engine/core/random.h"
#include "menus/bag/ui_bag.h"
#include "menus/equip/ui_equip_strenthen.h"
#include "menus/equip/ui_role_config.h"
#include "menus/item_lists.h"
#include "menus/making/ui_alchemy.h"
#include "menus/making/ui_cooking.h"
#include "menus/role/ui_role.h"
#include "menus/trade/ui_deal.h"
#include "tests/menus/items.h"

using namespace QV;

namespace {

// Reads the heroes from the running save and lists the ids of a grid in the order shown, so a
// comparison covers the sorting too.
struct RoleScreensTest : ItemsTest {
  // Dereferences the result, so the player must exist in the save.
  PlayerInfo& Info(EPlayerId id) { return *state->GetPlayerInfo(id); }
  template <class Cells>
  static std::vector<std::uint32_t> Ids(const Cells& cells) {
    std::vector<std::uint32_t> ids;
    for (const auto& cell : cells) ids.push_back(cell->id);
    return ids;
  }
};
using Items = std::vector<std::uint32_t>;

}  // namespace

TEST_F(RoleScreensTest, TheBagShowsItsTabsAndUsesWhatCanBeUsed) {
  // One of each is given. Together with the next line that makes two of 40, which the uses below
  // bring down to 0.
  Give({40, 20, 48, 12, 16, 99, 7});  // the player never sees the last one
  Give({40}, 1);
  auto* bag = Open<UIBag>(UIName::UIBag);
  ASSERT_TRUE(bag);
  // Tab 0 comes last on purpose, since the rest of the test uses the item shown there. The 8 in
  // tab 2 is not among the goods given above.
  for (const auto& [tab, ids] : std::initializer_list<std::pair<int, Items>>{
           {3, {20}}, {1, {16}}, {2, {8, 48, 12}}, {4, {99}}, {0, {40}}}) {
    bag->SwitchTab(tab);
    EXPECT_EQ(Ids(bag->itemGrid->cells), ids) << tab;
    EXPECT_EQ(bag->UseBtn->activeSelf(), tab == 0) << tab;
  }
  bag->UseItem();  // no effect: his life is full
  EXPECT_EQ(Count(40), 2);
  Frame(20);
  // Life must be below the maximum, or the item would be refused as before.
  hero->info->attr.HP = 1;
  for (int press = 0; press < 2; ++press) bag->OnClick(bag->UseBtn.get());  // a double click counts once
  Frame(20);
  EXPECT_EQ(Count(40), 1);
  // One piece is left, so the choice stays on it.
  EXPECT_EQ(bag->nowUIInteractive->id, 40u);
  hero->info->attr.HP = 1;
  bag->UseItem();
  EXPECT_EQ(Count(40), 0);
  // With the last piece gone, the cell disappears and the description is emptied.
  EXPECT_TRUE(bag->itemGrid->cells.empty());
  EXPECT_EQ(bag->ItemName->text, "");
}

TEST_F(RoleScreensTest, ASlotTakesWhatFitsAndNobodyElseWears) {
  Give({40, 75, 90, 16, 38, 48, 62, 12, 8});
  auto* role = Open<UIRole>(UIName::UIRole);
  ASSERT_TRUE(role);
  struct Slot {
    EPlayerId who;
    EEquipType type;
    Items fitting;
  };
  // Closes the open tab, switches to the player and triggers the slot with this type and number.
  // Players are looked up by id, because the index for switching is the cell's x.
  const auto open = [&](EPlayerId who, EEquipType type, int slotId) {
    role->CloseTab();
    for (const auto& cell : role->playerInteractiveList)
      if (dynamic_cast<UIInteractivePlayer&>(*cell).playerId == who) role->SwitchPlayerByIndex(cell->x);
    for (const auto& cell : role->equipedInteractiveList) {
      const auto& slot = dynamic_cast<UIInteractiveEquip&>(*cell);
      if (slot.equipType == type && slot.slotId == slotId) return role->Trigger(&cell->object());
    }
    // Leaves just this lambda; the test itself goes on.
    FAIL() << "no such slot";
  };
  // Refers to the live list, so it shows the result of the latest call of open.
  const auto& shown = role->playerSetting.itemGrid->cells;
  // The same bag gives a different list for each slot: both 40 and 90 fit the pocket of one player
  // and 16 that of the other. A slot of type None offers nothing.
  for (const Slot& slot :
       {Slot{EPlayerId::瓦德, EEquipType::口袋, {40, 90}}, Slot{EPlayerId::瓦德, EEquipType::改装武器, {12}},
        Slot{EPlayerId::瓦德, EEquipType::None, {}}, Slot{EPlayerId::红莲, EEquipType::口袋, {16}},
        Slot{EPlayerId::红莲, EEquipType::饰品, {48, 62}}}) {
    open(slot.who, slot.type, 0);
    EXPECT_EQ(Ids(shown), slot.fitting) << nameOf(slot.who) << " " << nameOf(slot.type);
  }
  // True puts the chosen item on and false takes it off. Right after opening, the first of the
  // list is chosen, here 48.
  role->playerSetting.EquipItem(true);  // puts on the scarf
  EXPECT_EQ(Info(EPlayerId::红莲).ornament.idList, (Items{48, 0}));
  open(EPlayerId::瓦德, EEquipType::饰品, 1);
  role->playerSetting.EquipItem(true);  // no effect: she wears it
  EXPECT_EQ(Info(EPlayerId::瓦德).ornament.idList, (Items{0, 0}));

  EXPECT_EQ(Info(EPlayerId::瓦德).pocket.idList, (Items{40, 90, 0}));  // put there automatically
  // From {40, 90, 0}, taking off the first gives {0, 90, 0}, and putting 40 into the last slot
  // gives {0, 90, 40}. The other items keep their slots; nothing moves up.
  open(EPlayerId::瓦德, EEquipType::口袋, 0);
  role->playerSetting.EquipItem(false);
  open(EPlayerId::瓦德, EEquipType::口袋, 2);
  role->playerSetting.EquipItem(true);
  open(EPlayerId::瓦德, EEquipType::口袋, 0);
  role->playerSetting.EquipItem(true);  // no effect: it is in another slot
  EXPECT_EQ(Info(EPlayerId::瓦德).pocket.idList, (Items{0, 90, 40}));
  open(EPlayerId::瓦德, EEquipType::口袋, 2);
  role->playerSetting.EquipItem(false);
  EXPECT_EQ(Info(EPlayerId::瓦德).pocket.idList, (Items{0, 90, 0}));
  open(EPlayerId::瓦德, EEquipType::改装武器, 0);
  role->SwitchPlayerByIndex(0);  // closes the tab: the partner has no such slot
  // The index is -1 while no tab is open.
  EXPECT_EQ(role->nowPanelIndex, -1);
  EXPECT_EQ(role->nowUIInteractive, role->equipedInteractiveList.front());
  open(EPlayerId::瓦德, EEquipType::口袋, 2);
  // The first call closes the tab and the second the screen.
  role->Close(nullptr);  // closes only the tab
  EXPECT_TRUE(UIService::Instance()->IsOpened(UIName::UIRole));
  role->Close(nullptr);
  EXPECT_FALSE(UIService::Instance()->IsOpened(UIName::UIRole));
}

TEST_F(RoleScreensTest, AChosenSkillStaysUnderTheMouse) {
  auto* gear = Open<UIRoleConfig>(UIName::UIRoleConfig);
  gear->SwitchTab(1);
  Frame(30);
  // Choosing a skill must not shift the layout, or the node would slip away from the pointer. The
  // place is taken before the choice and compared after 30 frames, when movements had time to
  // show.
  for (const auto& node : gear->uiDiruSkill.skillInteractives) {
    const Vec3 place = node->object().position();
    gear->HandleUIInteractive(node.get());
    Frame(30);
    EXPECT_EQ(node->object().position(), place) << node->object().name;
  }
}

TEST_F(RoleScreensTest, TheSkillTabOpensWithOneMark) {
  auto* role = Open<UIRole>(UIName::UIRole);
  for (const auto& cell : role->playerInteractiveList)
    if (dynamic_cast<UIInteractivePlayer&>(*cell).playerId == EPlayerId::红莲) role->SwitchPlayerByIndex(cell->x);
  const UIVodEzizSetting& skills = role->vodEzizSetting;
  // The mark is a child object of the skill that is switched on and off.
  const auto marked = [](const Ref<Object>& skill) { return skill->Child("pickOn")->activeSelf(); };
  role->OpenTab(1);
  Frame(30);
  role->HandleUIInteractive(skills.skillActive->Get<UIInteractive>());
  EXPECT_TRUE(marked(skills.skillActive));
  // The choice is not kept over closing: the tab opens on skillAuto again, and the old mark must
  // be gone.
  role->CloseTab();
  role->OpenTab(1);
  Frame(30);
  EXPECT_TRUE(marked(skills.skillAuto));
  EXPECT_FALSE(marked(skills.skillActive));
}

// After 10,000 random actions, the totals of gold, goods and skill points are the same, and nothing is negative.
TEST_F(RoleScreensTest, TotalsHoldAfterTenThousandActions) {
  constexpr int kPoints = 30, kTrader = 102;
  // A product is worth as much as its ingredients.
  std::map<std::uint32_t, int> worth;
  // Whatever is not the product of a recipe counts as 1 a piece.
  const auto worthOf = [&](std::uint32_t id, int count) {
    const auto known = worth.find(id);
    return count * (known == worth.end() ? 1 : known->second);
  };
  // Three chestnuts at 1 each make roasted chestnuts worth 3, so cooking leaves the total
  // unchanged. A product used in another recipe must be learned before it, or it would count as 1
  // there.
  const auto learnWorth = [&](std::uint32_t product, const std::string& costs) {
    int sum = 0;
    const auto items = ReadItems(costs);
    for (const auto& cost : *items) sum += worthOf(cost->itemId, cost->num);
    worth[product] = sum;
  };
  for (const auto* row : ConfigDataManager::GetDataArrByName<RecipeTable>())
    learnWorth(row->itemId, row->cookingIdName);
  for (const auto* row : ConfigDataManager::GetDataArrByName<AlchemyTable>())
    learnWorth(row->alchemyId, row->costIdName);

  Give({40, 90, 16, 17, 18, 46, 47, 48, 62, 8, 12, 14, 15}, 3);
  Give({20, 21, 22, 23, 211, 212, 213, 214, 215, 216, 217}, 60);
  Give({201, 202, 203, 204});
  state->saveData->playerData.goldCoin = 9000;
  // On day 0 the trader has no goods yet.
  state->saveData->currentDay = 1;
  for (const EPlayerId id : {EPlayerId::瓦德, EPlayerId::红莲}) Info(id).attr.InitLevelAttribute(12);
  SkillInfo& skills = *Info(EPlayerId::红莲).skill;
  // Brings the free points to 30 whatever number the hero starts with.
  skills.AddPoint(kPoints - skills.leftPoint);
  skills.totalPoint = kPoints;
  // This has to happen before the first count, or the new stock would look like goods from
  // nowhere.
  Open<UIDeal>(UIName::UIDeal, {kTrader});  // fills the trader's stock
  const DealInfo& trader = *state->saveData->dealData.GetInfo(kTrader);

  const auto carried = [&] {
    int sum = 0;
    for (const auto& [id, item] : state->saveData->bagData.items) sum += worthOf(id, item->num);
    return sum;
  };
  // The worth of goods that left the game rightfully: used from the bag, or sold to the trader.
  // Adding it back keeps the total constant.
  int used = 0;
  struct Totals {
    int gold, goods, points;
    bool operator==(const Totals&) const = default;
  };
  // Adds up where things can be: the purse and the trader's money, the bag and his stock, and what
  // was spent on weapons and skills. Spent gold, material and points are worked out again from the
  // tables, so a step taken twice counts twice.
  const auto count = [&] {
    const SaveData& save = *state->saveData;
    Totals all{save.playerData.goldCoin + trader.money, carried() + used, skills.leftPoint};
    for (const auto& item : trader.itemDatas) all.goods += worthOf(item->itemId, item->num);
    for (const auto& [player, weapons] : save.weaponData.infoDic)
      for (const auto& [id, weapon] : weapons->data)
        for (const auto& [step, times] : weapon->strengthenInfo) {
          const auto node = weapon->GetStrengthenConfig()->GetEquipStrengthen(step);
          // A step may not be taken more often than its table row allows.
          EXPECT_LE(times, node->totalCount);
          all.gold += node->gold * times;
          for (const MaterialItem& cost : node->material) all.goods += worthOf(cost.id, cost.number * times);
        }
    // Free points and those bound in learned skills make 30 together, also after a reset.
    for (const auto& [id, learned] : skills.strengthenDic)
      all.points +=
          learned->equipTime * int(ConfigDataManager::GetDataById<VodEzizTreeTable>(id)->pointConsume);
    return all;
  };
  // Goods that the trader buys disappear.
  const auto settle = [&](UIDeal& trade) {
    int sold = 0;
    for (const auto& item : trade.player_item_wait) sold += worthOf(item->itemId, item->num);
    const int goods = count().goods;
    trade.Buying();
    const int gone = goods - count().goods;
    EXPECT_TRUE(gone == 0 || gone == sold) << gone << " " << sold;
    used += gone;
  };
  const Totals before = count();
  // An ASSERT in here leaves only the lambda. The callers therefore wrap it in
  // ASSERT_NO_FATAL_FAILURE, which names the failure; the final call comes after the loop.
  const auto check = [&] {
    const SaveData& save = *state->saveData;
    const Totals now = count();
    ASSERT_EQ(now.gold, before.gold);
    ASSERT_EQ(now.goods, before.goods);
    ASSERT_EQ(now.points, before.points);
    ASSERT_GE(save.playerData.goldCoin, 0);
    ASSERT_GE(skills.leftPoint, 0);
    // A bag entry must be gone when its number reaches 0, while the trader may keep an empty one.
    for (const auto& [id, item] : save.bagData.items) ASSERT_GT(item->num, 0) << id;
    for (const auto& item : trader.itemDatas) ASSERT_GE(item->num, 0) << item->itemId;
    std::map<std::uint32_t, int> worn;
    for (const auto& [id, info] : save.playerData.infoDic) {
      ASSERT_LE(info->attr.HP, state->GetPlayerMaxHp(id));
      for (const std::uint32_t ornament : info->ornament.idList)
        if (ornament) {
          // An ornament may sit in one slot at most, counted over all players.
          ASSERT_EQ(++worn[ornament], 1);
        }
    }
  };
  constexpr UIName kScreens[] = {UIName::UIBag,     UIName::UIRole,    UIName::UIEquipStrenthen,
                                 UIName::UICooking, UIName::UIAlchemy, UIName::UIRoleConfig,
                                 UIName::UIDeal};
  Ref<UIBase> screen;
  bool learned = false, cooked = false;
  // In one of a hundred runs, nothing is learned by then.
  for (int i = 0; i < 10000 || (i < 100000 && !(learned && cooked)); ++i) {
    // Remembers that it happened at some time, since a later reset can empty the list again.
    learned |= !skills.strengthenDic.empty();
    // The upper bound is excluded, so this changes the screen about once in a hundred steps, or as
    // soon as the old one has closed itself.
    if (!screen || screen->IsClosed() || Random(0, 100) == 0) {
      for (const UIName name : kScreens) UIService::Instance()->CloseUI(name);
      UIService::Instance()->CloseAllPop();
      screen = UIService::Instance()->OpenUI(kScreens[Random(0, int(std::size(kScreens)))], {kTrader});
      Frame();
    }
    // Taken before the actions, as choosing and triggering a cell may already use an item.
    const int had = carried();
    if (Random(0, 4) == 0 && !screen->interactives.empty()) {
      const Ref<UIInteractive> cell = screen->interactives[Random(0, int(screen->interactives.size()))];
      if (cell) screen->HandleUIInteractive(cell.get());
      // Tests the cell again, because the handler may have rebuilt the list and removed it.
      if (cell && Random(0, 2)) screen->Trigger(&cell->object());
    }
    auto* bag = dynamic_cast<UIBag*>(screen.get());
    if (bag) {
      // Two times in three an item is used. The cast to void gives both branches the same type.
      Random(0, 3) ? bag->UseItem() : void(bag->SwitchTab(Random(0, 5)));
    } else if (auto* bench = dynamic_cast<UIEquipStrenthen*>(screen.get())) {
      bench->Strengthen();
    } else if (auto* maker = dynamic_cast<UIMaking*>(screen.get())) {
      if (Random(0, 4) == 0) maker->SwitchTab(Random(0, 3));
      // Goes from -2 to 2, so it also tries to get below the smallest number.
      maker->ChangeNumber(Random(-2, 3));
      maker->OnClick(maker->startButton.get());
      auto* stove = dynamic_cast<UICooking*>(screen.get());
      if (stove && stove->IsCooking()) {
        // Ends the dish as a success, since the worth was learned for the product of the recipe.
        stove->cookingAnimation->ActiveSuccess();
        cooked = true;
      }
    } else if (auto* trade = dynamic_cast<UIDeal*>(screen.get())) {
      trade->ChangeNumber(Random(-2, 3));
      if (Random(0, 5) == 0) settle(*trade);
    } else if (auto* tabs = dynamic_cast<UIRoleConfig*>(screen.get())) {
      if (Random(0, 10) == 0) tabs->SwitchTab(Random(0, 3));
    } else if (auto* role = dynamic_cast<UIRole*>(screen.get())) {
      // Of twelve values, 8 to 11 strengthen a skill. Value 3 resets the points in tab 1 and falls
      // through to EquipItem elsewhere, together with 4 to 7.
      const int what = Random(0, 12);
      if (what == 0)
        role->SwitchPlayerByOffset(1);
      else if (what == 1)
        role->OpenTab(Random(0, 2));
      else if (what == 2)
        role->CloseTab();
      else if (what == 3 && role->nowPanelIndex == 1)
        role->vodEzizSetting.ResetSkillPoint();
      else if (what < 8)
        role->playerSetting.EquipItem(Random(0, 2));
      else
        role->vodEzizSetting.StrengthenSkill();
    }
    // In most steps no frame passes, so several actions can fall into the same frame.
    if (Random(0, 5) == 0) Frame(6);
    // Only in the bag does a loss count as use. On the other screens it must turn up elsewhere in
    // the totals.
    if (bag) used += had - carried();
    // A failure prints the step, and its cause lies within the last 50 steps.
    if (i % 50 == 0) {
      ASSERT_NO_FATAL_FAILURE(check()) << i;
    }
  }
  ASSERT_NO_FATAL_FAILURE(check());
  EXPECT_TRUE(learned);
  EXPECT_TRUE(cooked);
}
