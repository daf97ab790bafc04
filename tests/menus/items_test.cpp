// Items, equipment, food and books, with the game's own tables: they can be used, and have their effects.
#include "data/enums/items.h"
#include "data/enums/fighting.h"
#include "data/enums/game.h"
#include "data/enums/players.h"
#include "data/enums/screens.h"
#include "menus/role/ui_role.h"
#include "player/partner/honglian.h"
#include "screens/ingame/ui_game.h"
#include "screens/ingame/ui_game_role.h"
#include "tests/menus/items.h"
#include "tests/world/recorder.h"

using namespace QV;

namespace {

std::string TextsOf(const Grid& grid) {
  std::string texts;
  for (const Object* cell : grid.Cells())
    for (const auto* label : cell->InChildren<Label>(true)) texts += label->text + " ";
  return texts;
}

}  // namespace

TEST_F(ItemsTest, WhatIsGainedCountsInTheFight) {
  const auto harm = [](Player* who) { return [who] { return float(who->CalculateHarm({})->attackValue); }; };
  const auto life = [](Player* who) { return [who] { return float(who->GetMaxHp()); }; };
  const auto miss = [&] { return partner->GetMissRate(false); };
  const float pace = hero->GetMoveSpeed();
  auto* red = Enter<HongLian>(EPlayerId::红莲);
  Frame();
  const auto eat = [&](std::uint32_t id) {
    return [this, id] { partner->UseSnack(*ItemData::Create(id, 1, EItemType::料理)); };
  };
  const struct {
    const char* what;
    std::function<void()> gain;
    std::function<float()> number;
    float more;
  } cases[] = {
      {"scarf", [&] { Wear(*hero, EItemId::鬣狗头巾); }, life(hero), 20},
      {"level, life", [&] { hero->UpdateLevel(100); }, life(hero), 24},  // 20, and 4 by the scarf
      {"level, harm", [&] { hero->UpdateLevel(180); }, harm(hero), 2},
      {"partner's level", [&] { partner->UpdateLevel(100); }, harm(partner), 2},
      {"shield, plate",
       [&] {
         hero->ChangeRefitWeapon(12);
         hero->weaponInfoRefit->UpdateStrengthenInfo(1);
       },
       [&] { return hero->CalculateDef(); }, 0.05f},
      {"weakness", [&] { hero->info->AddBuff(EBuff::加伤, *hero, true); },
       [&] { return hero->CalculateDef(); }, -0.3f},
      {"limp", [&] { hero->info->AddBuff(EBuff::瘸腿, *hero, true); },
       [&] { return hero->GetMoveSpeed() / pace; }, -0.5f},
      {"shield, life", [&] { hero->weaponInfoRefit->UpdateStrengthenInfo(2); }, life(hero), 20},
      {"magazine", [&] { hero->weaponInfoBasic->UpdateStrengthenInfo(1); },
       [&] { return float(hero->weaponInfoBasic->bulletCount); }, 4},
      {"pair",
       [&] {
         Wear(*hero, EItemId::影);
         Wear(*partner, EItemId::形);
       },
       miss, 0.15f},
      {"pair, far apart", [] { OrnamentMgr::CheckDistance(9); }, miss, -0.15f},
      {"giant", eat(17), miss, 0.1f},
      {"jerky", eat(18), life(partner), 19},  // a fifth of 95
      {"book, miss", [&] { Learn(EVodEzizAttribute::回避率); }, miss, 0.02f},
      {"book, crit", [&] { Learn(EVodEzizAttribute::暴击率); },
       [&] { return partner->GetCurrentCrit(false).rate; }, 0.02f},
      {"book, Ke", [&] { Learn(EVodEzizAttribute::刻最大值); },
       [] {
         PlayerService::Instance()->UpdateKeMax();
         return float(PlayerService::Instance()->keMax);
       },
       10},
      {"gas, no more than fits",
       [&] {
         red->ChangeGas(-1);
         red->ChangeGas(9);
       },
       [&] { return red->info->attr.Gas; }, 0},
      {"partner's seventh level, gas", [&] { red->UpdateLevel(2600); }, [&] { return float(red->maxGas); },
       1},
  };
  for (const auto& [what, gain, number, more] : cases) {
    const float before = number();
    gain();
    EXPECT_NEAR(number() - before, more, 0.001f) << what;
  }
}

TEST_F(ItemsTest, LevelsAndStepsHaveNoGaps) {
  for (const int id : {1, 2, 51}) {
    for (int level = 1; level <= TableService::Instance()->GetMaxPlayerLevel(); ++level) {
      const auto* row = QVConfig::GetPlayerLevelTable(id, level);
      ASSERT_TRUE(row) << id << " " << level;
      EXPECT_GT(row->expNeed, 0);
    }
  }
  for (const auto& [id, tree] : QVConfig::strengthenData->data) {
    WeaponInfo weapon;
    weapon.weaponItemId = id;
    for (const auto& step : tree->list) {
      // Each step opens the next.
      EXPECT_TRUE(weapon.CheckStrengthenOpen(step->id)) << id << " " << step->name;
      weapon.UpdateStrengthenInfo(step->id);
      for (const MaterialItem& material : step->material)
        EXPECT_TRUE(TableService::GetItemTable(material.id)) << material.id;
    }
  }
}

TEST_F(ItemsTest, UsingTakesOneUnlessItWouldDoNothing) {
  state->saveData->OpenCharacter(static_cast<int>(EPlayerId::浮叶));
  int& hp = hero->info->attr.HP;
  const struct {
    std::uint32_t item;
    int hp;
    bool used;
    int after;
  } cases[] = {{40, 100, false, 100}, {40, 50, true, 80}, {90, 50, true, 100}, {125, 50, true, 70},
               {75, 50, true, 50},    {16, 50, true, 50}, {131, 50, true, 50}, {131, 50, false, 50}};
  for (const auto& [item, before, used, after] : cases) {
    Bag().IncreaseItemInBag(item, 2, EItemType::消耗);
    const int had = Count(item);
    hp = before;
    EXPECT_EQ(Bag().UseItemById(item), used) << item;
    EXPECT_EQ(hp, after) << item;
    EXPECT_EQ(Count(item), had - used) << item;
  }
  EXPECT_EQ(hero->info->attr.ATKAddition, 2);
  EXPECT_EQ(partner->info->attr.ATKAddition, 2);
  EXPECT_EQ(state->GetPlayerInfo(EPlayerId::浮叶)->attr.ATKAddition, 0);  // not in her other style
  EXPECT_TRUE(hero->info->HasBuff(EBuff::红杉果));
  EXPECT_TRUE(hero->info->HasBuff(EBuff::微毒免疫));
  hp = 50;
  EXPECT_FALSE(Bag().UseItemById(129));  // there is none in the bag
  Bag().DecreaseItemInBag(40, Count(40), EItemType::None);
  EXPECT_FALSE(Bag().UseItemById(40));
  EXPECT_EQ(hp, 50);
}

TEST_F(ItemsTest, WhatIsDroppedBelongsToWhoeverTouchesIt) {
  const auto set = [](int weight, std::uint32_t id) {
    auto drop = std::make_shared<DropConfig>();
    drop->weight = weight;
    drop->dropItems = {ItemData::Create(id, 1, EItemType::材料)};
    return drop;
  };
  EXPECT_TRUE(Bag().GetItemDrop({}).empty());
  EXPECT_TRUE(Bag().GetItemDrop({set(0, 20)}).empty());
  int often = 0;
  for (int i = 0; i < 400; ++i)
    often += Bag().GetItemDrop({set(0, 22), set(1, 20), set(3, 21)})[0]->itemId == 21;
  EXPECT_NEAR(often, 300, 50);

  Object* room = NewObject("room");
  const auto drop = [&](const BagMgr::Items& items, Vec3 place, std::optional<Vec3> offset = {}) {
    Bag().DropItems(room, items, place, offset);
  };
  const auto item = [](std::uint32_t id) { return ItemData::Create(id, 1, EItemType::材料); };
  drop({item(20), item(12345), item(99), item(21)}, {5, 5});
  EXPECT_EQ(room->children().size(), 3u);  // there is no item 12345
  Bag().IncreaseItemInBag(99, 1, EItemType::珍贵);
  drop({item(20), item(99), item(21)}, {5, 5}, Vec3{1, 0, 0});
  ASSERT_EQ(room->children().size(), 4u);  // 99 is a mask, of which there is only one
  const Object& slid = *room->children().back();
  EXPECT_EQ(slid.position().x, 5);
  Frame(20);
  EXPECT_NEAR(slid.position().x, 6, 0.31f);
  EXPECT_EQ(Count(20), 0);

  drop({item(20)}, hero->object().position());  // hero and partner are both there
  Frame(5);
  EXPECT_EQ(Count(20), 1);
  EXPECT_EQ(room->children().size(), 4u);
}

TEST_F(ItemsTest, WhoCannotComeLeavesThePartyAsItWas) {
  state->saveData->OpenCharacter(static_cast<int>(EPlayerId::凯夏));  // there is no template of her as a hero
  EXPECT_FALSE(Party::Replace(EPlayerId::凯夏));
  EXPECT_EQ(state->saveData->currentHeroId, EPlayerId::瓦德);
  EXPECT_EQ(PlayerService::Instance()->Hero.get(), hero);
}

TEST_F(ItemsTest, WhatSheLearnsAndEatsCountsAtOnceAndEndsAtOnce) {
  constexpr auto kHealBack = static_cast<ERoleState>(304);
  partner->info->skill->AddStrengthen(static_cast<int>(kHealBack), 0);
  partner->Settle();
  ASSERT_TRUE(partner->CheckAttack(kHealBack));
  partner->GetAttack(kHealBack)->nowCooldownDuration = 5;
  partner->Settle();  // must not reset the cooldown
  EXPECT_EQ(partner->GetAttack(kHealBack)->nowCooldownDuration, 5);
  partner->info->skill->strengthenDic.clear();
  partner->Settle();
  EXPECT_FALSE(partner->CheckAttack(kHealBack));

  const int before = partner->GetMaxHp();
  partner->UseSnack(*ItemData::Create(18, 1, EItemType::料理));
  partner->FullHP();
  EXPECT_GT(partner->info->attr.HP, before);
  partner->info->buffDic = {};
  partner->Settle();
  EXPECT_EQ(partner->info->attr.HP, before);
}

TEST_F(ItemsTest, AnEmptyWeaponIsLoadedWhileHeCarriesIt) {
  constexpr std::uint32_t kShield = 12, kRifle = 14, kOath = 45;
  const auto bullets = [this](std::uint32_t item) {
    hero->ChangeRefitWeapon(item);
    Frame(2);
    return hero->weaponInfoRefit->bulletCount;
  };
  EXPECT_EQ(bullets(kRifle), 3);
  state->ConsumeBullet(1, EWeaponMode::改装武器, kRifle, 3);
  Frame(3 * 60);
  bullets(kShield);
  Frame(5 * 60);
  EXPECT_EQ(bullets(kRifle), 0);
  Frame(2 * 60);
  EXPECT_EQ(bullets(kRifle), 3) << "it goes on where it was";
  bullets(kOath);
  state->ConsumeBullet(1, EWeaponMode::改装武器, kOath, 5);
  Frame(9 * 60);
  EXPECT_EQ(bullets(kOath), 0);
  Frame(2 * 60);
  EXPECT_EQ(bullets(kOath), 5);
  state->ConsumeBullet(1, EWeaponMode::改装武器, kOath, 4);
  Frame(11 * 60);
  EXPECT_EQ(bullets(kOath), 5) << "nothing else refills an oath that was not used up";

  Open<UIGame>(UIName::UIGame);
  Recorder<float> countdowns("QV.UIGame.StartYCD");
  state->ConsumeBullet(1, EWeaponMode::改装武器, kOath, 4);
  Frame(4 * 60);
  state->ConsumeBullet(1, EWeaponMode::改装武器, kOath, 1);
  Frame(2);
  ASSERT_EQ(countdowns.calls.size(), 1u);
  EXPECT_NEAR(countdowns.calls[0], 6, 0.1f) << "it had begun to load before it was empty";
  RestoreOperations();
}

TEST_F(ItemsTest, PoisonWaitsWhileHeLooksForARemedy) {
  const int& hp = hero->info->attr.HP;
  hero->info->AddBuff(EBuff::中毒, *hero, true);
  Open<UIBase>(UIName::UIBag);
  Frame(2 * 60);
  EXPECT_EQ(hp, 100);
  UIService::Instance()->CloseUI(UIName::UIBag);
  Frame(2 * 60);
  EXPECT_LT(hp, 100);
}

TEST_F(ItemsTest, AKeyThatIsStillHeldAsAScreenClosesUsesNothing) {
  MapMgr::MapIsValid = true;
  hero->info->attr.HP = 1;
  Open<UIGame>(UIName::UIGame)->DisplayBattle(true);
  Give({40}, 2);
  Frame(5);
  const auto leftAfter = [](bool down) {
    Send({.name = "E", .down = down});
    Frame(5);
    return Count(40);
  };
  Open<UIBase>(UIName::UIBag);
  leftAfter(true);
  UIService::Instance()->CloseUI(UIName::UIBag);
  EXPECT_EQ(leftAfter(true), 2);
  leftAfter(false);
  EXPECT_EQ(leftAfter(true), 1);
}

TEST_F(ItemsTest, TheSheetCountsWhatThePartnerLearned) {
  for (int level = 0; level < 3; ++level) Learn(EVodEzizAttribute::回避率);
  Learn(EVodEzizAttribute::气槽最大值1);
  const std::string sheet = TextsOf(*Open<UIRole>(UIName::UIRole)->leftAttributeGrid);
  EXPECT_NE(sheet.find("回避率：11% "), sheet.npos) << sheet;
  EXPECT_NE(sheet.find("气槽：6 "), sheet.npos) << sheet;
}

TEST_F(ItemsTest, ANewLevelIsAnnouncedToWhoReachesIt) {
  const UIGameRole& role = *Open<UIGame>(UIName::UIGame)->uiRole;
  const auto announced = [](const Ref<Grid>& list) {
    return TextsOf(*list).find("血量+") != std::string::npos;
  };
  hero->UpdateLevel(60);  // before she joins him
  PlayerService::Instance()->AddExp(50);
  Frame(2);
  EXPECT_TRUE(announced(role.attributeUpHeroParent));
  EXPECT_FALSE(announced(role.attributeUpVodEzizParent));
  PlayerService::Instance()->AddExp(60);
  Frame(2);
  EXPECT_TRUE(announced(role.attributeUpHeroParent));  // still shown
  const std::string hers = TextsOf(*role.attributeUpVodEzizParent);
  EXPECT_NE(hers.find("技能点+2"), hers.npos) << hers;
  EXPECT_EQ(partner->info->skill->leftPoint, 2);
}
