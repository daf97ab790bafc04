// The screens of what the player carries, wears, learns and improves.
#include "engine/core/random.h"
#include "menus/bag/ui_bag.h"
#include "menus/equip/ui_equip_strenthen.h"
#include "menus/equip/ui_role_config.h"
#include "menus/role/ui_role.h"
#include "tests/menus/items.h"

using namespace QV;

namespace {

struct RoleScreensTest : ItemsTest {
  PlayerInfo& Info(EPlayerId id) { return *state->GetPlayerInfo(id); }
  void Give(std::initializer_list<std::uint32_t> ids, int count = 1) {
    for (const std::uint32_t id : ids)
      Bag().IncreaseItemInBag(id, count, TableService::Instance()->GetItemtypeByItemId(id));
  }
  template <class T>
  T* Open(UIName name) {
    auto* screen = UIService::Instance()->Open<T>(name);
    Frame(2);
    return screen;
  }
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
  Give({40, 20, 48, 12, 16, 99, 7});  // the last two are not for the player's eyes
  Give({40}, 1);
  auto* bag = Open<UIBag>(UIName::UIBag);
  ASSERT_TRUE(bag);
  for (const auto& [tab, ids] : std::initializer_list<std::pair<int, Items>>{
           {3, {20}}, {1, {16}}, {2, {48, 12}}, {4, {}}, {0, {40}}}) {
    bag->SwitchTab(tab);
    EXPECT_EQ(Ids(bag->itemGrid->cells), ids) << tab;
    EXPECT_EQ(bag->UseBtn->activeSelf(), tab == 0) << tab;
  }
  bag->UseItem();  // he lacks nothing
  EXPECT_EQ(Count(40), 2);
  hero->info->attr.HP = 1;
  for (int press = 0; press < 2; ++press) bag->OnClick(bag->UseBtn.get());  // meant as one
  Frame(20);
  EXPECT_EQ(Count(40), 1);
  EXPECT_EQ(bag->nowUIInteractive->id, 40u);
  hero->info->attr.HP = 1;
  bag->UseItem();
  EXPECT_EQ(Count(40), 0);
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
  const auto open = [&](EPlayerId who, EEquipType type, int slotId) {
    role->CloseTab();
    for (const auto& cell : role->playerInteractiveList)
      if (dynamic_cast<UIInteractivePlayer&>(*cell).playerId == who) role->SwitchPlayerByIndex(cell->x);
    for (const auto& cell : role->equipedInteractiveList) {
      const auto& slot = dynamic_cast<UIInteractiveEquip&>(*cell);
      if (slot.equipType == type && slot.slotId == slotId) return role->Trigger(&cell->object());
    }
    FAIL() << "no such slot";
  };
  const auto& shown = role->playerSetting.itemGrid->cells;
  for (const Slot& slot :
       {Slot{EPlayerId::瓦德, EEquipType::口袋, {40, 90}}, Slot{EPlayerId::瓦德, EEquipType::改装武器, {12}},
        Slot{EPlayerId::瓦德, EEquipType::None, {}}, Slot{EPlayerId::红莲, EEquipType::口袋, {16}},
        Slot{EPlayerId::红莲, EEquipType::饰品, {48, 62}}}) {
    open(slot.who, slot.type, 0);
    EXPECT_EQ(Ids(shown), slot.fitting) << nameOf(slot.who) << " " << nameOf(slot.type);
  }
  role->playerSetting.EquipItem(true);  // the scarf
  EXPECT_EQ(Info(EPlayerId::红莲).ornament.idList, (Items{48, 0}));
  open(EPlayerId::瓦德, EEquipType::饰品, 1);
  role->playerSetting.EquipItem(true);  // she wears it
  EXPECT_EQ(Info(EPlayerId::瓦德).ornament.idList, (Items{0, 0}));

  open(EPlayerId::瓦德, EEquipType::口袋, 2);
  role->playerSetting.EquipItem(true);
  open(EPlayerId::瓦德, EEquipType::口袋, 0);
  role->playerSetting.EquipItem(true);  // it is in the other slot
  EXPECT_EQ(Info(EPlayerId::瓦德).pocket.idList, (Items{0, 0, 40}));
  open(EPlayerId::瓦德, EEquipType::口袋, 2);
  role->playerSetting.EquipItem(false);
  EXPECT_EQ(Info(EPlayerId::瓦德).pocket.idList, (Items{0, 0, 0}));
  role->Close(nullptr);  // the tab
  EXPECT_TRUE(UIService::Instance()->IsOpened(UIName::UIRole));
  role->Close(nullptr);
  EXPECT_FALSE(UIService::Instance()->IsOpened(UIName::UIRole));
}

// Whatever is pressed: nothing is paid for nothing, nothing comes from nowhere, and nothing is owed.
TEST_F(RoleScreensTest, TotalsHoldAfterTenThousandActions) {
  constexpr int kPoints = 30, kGold = 9000, kMaterial = 60;
  Give({40, 90, 16, 17, 18, 46, 47, 48, 62, 8, 12, 14, 15}, 3);
  Give({20, 21, 22, 23}, kMaterial);
  state->saveData->playerData.goldCoin = kGold;
  for (const EPlayerId id : {EPlayerId::瓦德, EPlayerId::红莲}) Info(id).attr.InitLevelAttribute(12);
  SkillInfo& skills = *Info(EPlayerId::红莲).skill;
  skills.AddPoint(kPoints - skills.leftPoint);
  skills.totalPoint = kPoints;

  const auto check = [&] {
    const SaveData& save = *state->saveData;
    int gold = save.playerData.goldCoin, points = skills.leftPoint;
    std::map<std::uint32_t, int> material;
    for (const auto& [id, item] : save.bagData.items) {
      ASSERT_GT(item->num, 0);
      if (item->itemType == EItemType::材料) material[id] += item->num;
    }
    for (const auto& [player, weapons] : save.weaponData.infoDic)
      for (const auto& [id, weapon] : weapons->data)
        for (const auto& [step, times] : weapon->strengthenInfo) {
          const auto node = weapon->GetStrengthenConfig()->GetEquipStrengthen(step);
          ASSERT_LE(times, node->totalCount);
          gold += node->gold * times;
          for (const MaterialItem& cost : node->material) material[cost.id] += cost.number * times;
        }
    for (const auto& [id, learned] : skills.strengthenDic)
      points += learned->equipTime * int(ConfigDataManager::GetDataById<VodEzizTreeTable>(id)->pointConsume);
    ASSERT_GE(save.playerData.goldCoin, 0);
    ASSERT_GE(skills.leftPoint, 0);
    ASSERT_EQ(gold, kGold);
    ASSERT_EQ(points, kPoints);
    for (const auto& [id, count] : material) ASSERT_EQ(count, kMaterial) << id;
    std::map<std::uint32_t, int> worn;
    for (const auto& [id, info] : save.playerData.infoDic) {
      ASSERT_LE(info->attr.HP, state->GetPlayerMaxHp(id));
      for (const std::uint32_t ornament : info->ornament.idList)
        if (ornament) {
          ASSERT_EQ(++worn[ornament], 1);
        }
    }
  };
  constexpr UIName kScreens[] = {UIName::UIBag, UIName::UIRole, UIName::UIEquipStrenthen,
                                 UIName::UIRoleConfig};
  UIBase* screen = nullptr;
  bool learned = false;
  for (int i = 0; i < 10000; ++i) {
    learned |= !skills.strengthenDic.empty();
    if (!screen || screen->IsClosed() || Random(0, 100) == 0) {
      for (const UIName name : kScreens) UIService::Instance()->CloseUI(name);
      UIService::Instance()->CloseAllPop();
      screen = UIService::Instance()->OpenUI(kScreens[Random(0, 4)]);
      Frame();
    }
    if (Random(0, 4) == 0 && !screen->interactives.empty()) {
      const Ref<UIInteractive> cell = screen->interactives[Random(0, int(screen->interactives.size()))];
      if (cell) screen->HandleUIInteractive(cell.get());
      if (cell && Random(0, 2)) screen->Trigger(&cell->object());
    }
    if (auto* bag = dynamic_cast<UIBag*>(screen)) {
      Random(0, 3) ? bag->UseItem() : void(bag->SwitchTab(Random(0, 5)));
    } else if (auto* bench = dynamic_cast<UIEquipStrenthen*>(screen)) {
      bench->Strengthen();
    } else if (auto* role = dynamic_cast<UIRole*>(screen)) {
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
    if (Random(0, 5) == 0) Frame(6);
    if (i % 50 == 0) {
      ASSERT_NO_FATAL_FAILURE(check()) << i;
    }
  }
  ASSERT_NO_FATAL_FAILURE(check());
  EXPECT_TRUE(learned);
}
