/*
 * Tests what a saved game keeps and how its rules work. Pass walks a type's description twice: it
 * first writes numbered values into a new object, then expects the same numbers after storing or
 * copying, which finds members that get lost. The SaveDataTest fixture sets up small tables and a
 * player configuration; its tests open characters, fill slots and bag, strengthen a gun and ask
 * for progress, with results that can mostly be worked out from those tables. The last two tests
 * need no fixture.
 */
#include "data/save/save_data.h"

#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/game.h"
#include "data/enums/maps.h"
#include "data/enums/players.h"
#include "data/enums/rooms.h"
#include "data/enums/states.h"
#include "data/save/game_save.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "tests/data/row.h"

using namespace QV;

namespace {

// Visits all members of a type, always in the same order. The first pass writes a different value into each
// member, the second expects these values.
class Pass {
 public:
  explicit Pass(bool writes) : writes_(writes) {}

  template <class T>
  void Visit(T& root) {
    Visit(typeOf<T>(), &root, typeName<T>());
  }
  int Places() const { return next_; }

 private:
  // The name grows with the path, as in Type.member[], so a failure tells which member was lost.
  // The running number advances alike in both passes; a wrong value therefore does not disturb the
  // members after it.
  void Visit(const Type& type, void* at, const std::string& name) {
    switch (type.kind) {
      case Kind::Record:
        for (const Field& field : static_cast<const RecordType&>(type).Fields())
          Visit(field.type, field.In(at), name + "." + field.name);
        break;
      case Kind::Pointer: {
        const auto& pointer = static_cast<const PointerType&>(type);
        // The writing pass makes the target; in the second pass a null pointer means that it was
        // not stored.
        if (writes_) pointer.Set(at, pointer.target.Make(), &pointer.target);
        const auto target = pointer.Get(at);
        ASSERT_TRUE(target) << name;
        // Fields are found from the start of the complete object, which may differ from its Record
        // part.
        Visit(pointer.target, dynamic_cast<void*>(static_cast<Record*>(target.get())), name);
        break;
      }
      case Kind::List:
      case Kind::Array: {
        const auto& list = static_cast<const ListType&>(type);
        if (writes_) list.Resize(at, 2);
        ASSERT_EQ(list.Count(at), 2u) << name;
        for (int i : {0, 1}) Visit(list.element, list.At(at, i), name + "[]");
        break;
      }
      case Kind::Set:
      case Kind::Dictionary: {
        const auto& table = static_cast<const TableType&>(type);
        // Writing fills the list of entries first and the table from it; checking copies the
        // entries out first. The numbers match only if the table keeps its order through storing.
        const auto entries = table.entries.Make();
        if (!writes_) table.CopyTo(at, entries.get());
        Visit(table.entries, entries.get(), name);
        if (writes_) table.Fill(at, entries.get());
        break;
      }
      case Kind::DateTime:
        Leaf(*static_cast<DateTime*>(at), DateTime{++next_, DateTime::Kind::Local}, name);
        break;
      case Kind::Text:
        Leaf(*static_cast<std::string*>(at), "文字" + std::to_string(++next_), name);
        break;
      case Kind::Bool:
        // The value is true in both passes but still uses up a number.
        Leaf(*static_cast<bool*>(at), ++next_ > 0, name);
        break;
      default: {
        const Value value = ++next_;
        if (writes_)
          ASSERT_TRUE(value.Write(type, at)) << name;
        else
          EXPECT_EQ(Value::Read(type, at).As<int>(), next_) << name;
      }
    }
  }
  template <class T>
  void Leaf(T& at, const T& value, const std::string& name) {
    if (writes_) at = value;
    EXPECT_TRUE(at == value) << name;
  }

  bool writes_;
  int next_ = 0;
};

template <class T>
void ExpectStoredWhole() {
  auto full = std::make_shared<T>();
  Pass writing(true);
  writing.Visit(full);
  // A type without described members would pass unnoticed; more than 20 values show that the walk
  // has reached something.
  ASSERT_GT(writing.Places(), 20);

  auto read = data::ReadRecord<std::shared_ptr<T>>(data::WriteRecord(full), "test");
  Pass(false).Visit(read);
  auto copy = data::CopyRecord(full);
  EXPECT_NE(copy, full);
  Pass(false).Visit(copy);
}

// Configuration with two levels for the hero and both partners, and a gun with six bullets.
struct SaveDataTest : testing::Test {
  SaveDataTest() {
    ConfigDataManager::addConfigData(&ItemTable::description(),
                                     {Row<ItemTable>(8, [](ItemTable& row) { row.name = "钉枪"; }),
                                      Row<ItemTable>(12), Row<ItemTable>(40)});
    ConfigDataManager::addConfigData(&EquipTable::description(),
                                     {Row<EquipTable>(8, [](EquipTable& row) { row.weaponType = 2; })});
    ConfigDataManager::addConfigData(
        &OrnamentTable::description(),
        {Row<OrnamentTable>(48, [](OrnamentTable& row) { row.hpRate = 0.25f; })});
    // Level 1 gets 100 hp, 10 experience needed and 6 for gas and knife; level 2 gets 200, 20 and
    // 7.
    for (int level : {1, 2}) {
      rows.push_back(Row<PlayerLevelTable>(level, [&](PlayerLevelTable& row) {
        row.hp = 100 * level;
        row.expNeed = 10 * level;
        row.gas = row.knife = 5 + level;
      }));
    }
    QVConfig::characterData = std::make_shared<CharacterConfig>();
    for (int id : {1, 2, 51}) {
      auto item = std::make_shared<PlayerConfigItem>();
      // The configuration stores plain pointers, so rows has to own the tables for as long as they
      // are used.
      for (const auto& row : rows) item->playerLevelTables.push_back(row.get());
      QVConfig::characterData->player.data.insert(id, item);
    }
    auto gun = std::make_shared<PlayerPhysics>();
    gun->roleState = ERoleState::射击;
    gun->weaponItemId = 8;
    gun->weaponType = EWeaponType::枪;
    gun->bulletCapacity = 6;
    QVConfig::GetPlayerConfigItem(1)->physics = {gun};
  }
  std::vector<std::shared_ptr<PlayerLevelTable>> rows;
  std::shared_ptr<SaveData> save = std::make_shared<SaveData>();
  // Dereferences the search result at once, so the character must have been opened before.
  PlayerInfo& Info(EPlayerId id) { return **save->playerData.infoDic.find(id); }
};

}  // namespace

TEST(SaveRecords, AreStoredWhole) {
  ExpectStoredWhole<GameSave>();
  ExpectStoredWhole<CharacterConfig>();
  ExpectStoredWhole<EquipStrengthenData>();
}

TEST(SaveRecords, SavedGamesKeepTheirValues) {
  std::string saved;
  ASSERT_TRUE(ReadFile("tests/data/save/evening.gsave", saved));
  EXPECT_TRUE(data::WriteRecord(data::ReadRecord<std::shared_ptr<GameSave>>(saved, "evening")) == saved)
      << "a renamed member is lost, unless AS keeps its old name; after adding one, store a newly saved game here";
}

TEST_F(SaveDataTest, OpensCharactersWithTheirEquipment) {
  save->OpenCharacter(1);
  EXPECT_EQ(save->currentHeroId, EPlayerId::瓦德);
  EXPECT_EQ((*save->bagData.items.find(8))->name, "钉枪");
  EXPECT_EQ(save->weaponData.GetInfo(1, 8)->bulletCount, 6);
  EXPECT_EQ(Info(EPlayerId::瓦德).attr.HP, 100);
  // Opening again must not hand out the equipment a second time.
  save->OpenCharacter(1);
  EXPECT_EQ((*save->bagData.items.find(8))->num, 1);
  // Id 100 has no player configuration here: it counts as open but gets no PlayerInfo.
  save->OpenCharacter(100);
  EXPECT_TRUE(save->openData.CheckCharacterOpen(100));
  EXPECT_EQ(save->playerData.infoDic.size(), 1u);

  // The partner's second style begins with the level and points of the first.
  save->OpenCharacter(2);
  PlayerInfo& first = Info(EPlayerId::红莲);
  EXPECT_EQ(first.attr.Gas, 6);
  first.attr.Level = 2;
  first.attr.NowExp = 7;
  first.skill->AddPoint(12);
  save->OpenCharacter(51);
  const PlayerInfo& second = Info(EPlayerId::浮叶);
  EXPECT_EQ(second.attr.Level, 2);
  EXPECT_EQ(second.attr.NowExp, 7);
  EXPECT_EQ(second.attr.LevelExp, 20);
  EXPECT_EQ(second.attr.HP, 200);
  // HP and LevelExp follow the row of level 2, while Knife is expected at the 6 of level 1 and not
  // at 7.
  EXPECT_EQ(second.attr.Knife, 6);
  EXPECT_EQ(second.skill->leftPoint, 12);

  // Characters can be opened without the first style, and without configuration.
  QVConfig::characterData = nullptr;
  auto other = std::make_shared<SaveData>();
  other->OpenCharacter(51);
  other->OpenCharacter(1);
  EXPECT_EQ(other->playerData.infoDic.size(), 2u);
}

TEST_F(SaveDataTest, KeepsItemsInSlotsAndInTheBag) {
  PocketInfo pocket;
  pocket.SetPocket(2, *ConfigDataManager::GetDataById<ItemTable>(40));
  // The same item goes to slot 0 and thereby leaves slot 2, so it does not fill two slots at once.
  pocket.SetPocket(0, *ConfigDataManager::GetDataById<ItemTable>(40));
  EXPECT_THAT(pocket.idList, testing::ElementsAre(40, 0, 0));
  EXPECT_EQ(pocket.GetItemByIndex(0)->id, 40u);
  EXPECT_FALSE(pocket.GetItemByIndex(1));
  EXPECT_FALSE(pocket.GetItemByIndex(3));
  EXPECT_FALSE(pocket.GetItemById(12));

  BagData& bag = save->bagData;
  const auto item = ItemData::Create(40, 3, EItemType::消耗);
  bag.AddItem(*item);
  // The bag keeps a number of its own: 3 + 3 make 6 there, and the item passed in still has 3.
  bag.AddItem(*item);
  EXPECT_EQ((*bag.items.find(40))->num, 6);
  EXPECT_EQ(item->num, 3);
  EXPECT_TRUE(bag.RemoveItem(40, 4));
  // After 6 - 4 there are 2 left. Asking for 5 returns false and still removes the entry, so the
  // next call finds nothing.
  EXPECT_FALSE(bag.RemoveItem(40, 5));
  EXPECT_FALSE(bag.RemoveItem(40, 1));
  EXPECT_TRUE(bag.items.empty());

  save->OpenCharacter(1);
  PlayerInfo& hero = Info(EPlayerId::瓦德);
  hero.ornament.SetOrnament(1, *ConfigDataManager::GetDataById<OrnamentTable>(48));
  // 100 hp at level 1, raised by the rate of 0.25.
  EXPECT_EQ(hero.GetMaxHp(save->weaponData), 125);
}

TEST_F(SaveDataTest, StrengthensWeapons) {
  const auto tree = std::make_shared<EquipStrengthenConfig>();
  tree->equipId = 8;
  for (int id : {1, 2}) {
    tree->list.push_back(std::make_shared<EquipStrengthen>());
    tree->list.back()->id = id;
    tree->list.back()->totalCount = 3;
  }
  tree->list[0]->attribute.BulletCapacity = 2;
  // Node 2 hangs below node 1 and stays closed until node 1 has been raised.
  tree->list[0]->children = {2};
  tree->list[1]->attribute.BulletCapacityRatio = 2;
  EXPECT_EQ(tree->GetNewId(), 3);
  QVConfig::strengthenData = std::make_shared<EquipStrengthenData>();
  QVConfig::strengthenData->data.insert(8, tree);

  save->OpenCharacter(1);
  WeaponInfo& gun = *save->weaponData.GetInfo(1, 8);
  EXPECT_FALSE(gun.CheckStrengthenOpen(2));
  // The bullets follow each step: 8, 10, 20 and 24, since the ratio of node 2 also applies to what
  // node 1 adds later.
  for (int id : {1, 1, 2, 1}) gun.UpdateStrengthenInfo(id);
  EXPECT_TRUE(gun.CheckStrengthenOpen(2));
  EXPECT_EQ(gun.GetStrengthenInfo(1), 3);
  EXPECT_EQ(gun.bulletCount, 24);  // ((6 + 2 + 2) * 2) + 2 * 2

  tree->list[0]->attribute.AtkBuff = 0.5f;  // a newer version of the game
  tree->list[0]->attribute.BulletCapacity = 3;
  // Recomputes the attributes from the stored step counts: three steps of 0.5 make 1.5, and (6 + 3
  // * 3) * 2 makes a capacity of 30. The bullets already in the gun stay at 24.
  save->InitAdditionalInfo();
  EXPECT_EQ(gun.equipAttribute->AtkBuff, 1.5f);
  EXPECT_EQ(gun.bulletCapacity, 30);
  EXPECT_EQ(gun.bulletCount, 24);
}

TEST_F(SaveDataTest, KnowsMapsAndProgress) {
  const EGameMap map = EGameMap::酒馆;
  save->UpdateResourceStatus(map, 3201, EResourceStatus::显示, true);
  EXPECT_EQ(save->GetResourceStatus(map, 3201), EResourceStatus::显示);
  save->UpdateResourceStatus(map, 3201, EResourceStatus::已交互, false);
  EXPECT_EQ(save->GetResourceStatus(map, 3201), EResourceStatus::已交互);
  save->UpdateResourceStatus(map, 3202, EResourceStatus::显示, true);
  // Status 3202 was set with true as its last argument, which makes it temporary, so it falls back
  // to None.
  save->ClearTemporaryResourceStatus();
  EXPECT_EQ(save->GetResourceStatus(map, 3202), EResourceStatus::None);

  EXPECT_TRUE(save->CheckSecondMapNodeLock(ESecondMapType::沼泽, 1));
  save->SetSecondMapCurrentNodeByMap(map);
  EXPECT_TRUE(save->secondMapDic.empty());
  EXPECT_FALSE(save->GetSecondMapCurrentNode(ESecondMapType::沼泽));

  OpenData& open = save->openData;
  EXPECT_TRUE(open.CheckIllustrationOpened(1));
  EXPECT_FALSE(open.SetTraderAllow(101, true));
  open.OpenDoor(4);
  open.ForbiddenDoor(4);
  EXPECT_FALSE(open.CheckDoorOpened(4));
  // A ban lies over the opening and does not erase it, so lifting the ban opens the door again.
  open.ClearForbiddenDoor();
  EXPECT_TRUE(open.CheckDoorOpened(4));
  for (int id : {3, 51}) open.OpenCharacter(id);
  EXPECT_TRUE(open.CheckCharacterFollow(51));
  EXPECT_FALSE(open.CheckCharacterFollow(3));

  GameSave saves;
  for (std::uint32_t id : {3, 1}) saves.saveDic.insert(id, save);
  EXPECT_EQ(saves.GetNewSaveId(), 2);

  constexpr std::int64_t kHour = 36'000'000'000;
  save->saveInfo.time = {DateTime::Now().ticks + kHour};  // the clock has been set back since
  // A new save has to be later than the existing one even if the clock says otherwise; with no
  // other saves the clock decides.
  EXPECT_GT(saves.TimeOfNewSave(2).ticks, save->saveInfo.time.ticks);
  EXPECT_LT(GameSave().TimeOfNewSave(2).ticks, save->saveInfo.time.ticks);
}

TEST(RoleAttribute, WeighsHarm) {
  RoleAttribute role;
  role.DEFBase = 0.1f;
  // Defence and the second argument add up: 100 * (1 - 0.1 - 0.15) = 75.
  EXPECT_EQ(role.CalculateATK(100, 0.15f), 75);
  role.DEFBase = 0.25f;
  // 6 * 0.75 = 4.5 becomes 4, while 2 * 0.75 = 1.5 becomes 2.
  EXPECT_EQ(role.CalculateATK(6, 0), 4);  // halves are rounded to the even number
  EXPECT_EQ(role.CalculateATK(2, 0), 2);
  EXPECT_TRUE(role.IsHardStraight(30, 10, 300));
  role.ToughnessBase = 1;
  EXPECT_FALSE(role.IsHardStraight(30, 10, 300));
}

TEST(PlayerConfigItem, CopiesWithItsLevels) {
  PlayerLevelTable level;
  PlayerConfigItem item;
  item.playerLevelTables = {&level};
  item.skills = {std::make_shared<PlayerSkill>()};
  item.skills[0]->roleState = ERoleState::闪避;
  item.skills[0]->attackRangeA = 2;
  item.skills[0]->nowCooldownDuration = 1;
  const auto copy = std::static_pointer_cast<PlayerConfigItem>(item.DepthClone());
  // The copy points to the same level table; levels count from 1, so 0 and 2 lie outside the
  // single entry.
  EXPECT_EQ(copy->GetPlayerLevelTable(1), &level);
  EXPECT_FALSE(copy->GetPlayerLevelTable(0));
  EXPECT_FALSE(copy->GetPlayerLevelTable(2));
  EXPECT_EQ(copy->GetSkillAttackRange(ERoleState::闪避), 2);
  EXPECT_EQ(copy->GetSkillAttackRange(ERoleState::技能1), -1);
  // The running cooldown is not carried over, unlike the attack range.
  EXPECT_EQ(copy->GetSkill(ERoleState::闪避)->nowCooldownDuration, 0);
}
