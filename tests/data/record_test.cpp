/*
 * Tests the reading, writing, copying and showing of records against binary sample files and
 * against objects built in memory. A typical test sends one object graph through WriteRecord and
 * ReadRecord and through CopyRecord, then checks values as well as identity: shared and circular
 * references must come back as such. Damaged input is made from the good samples by Replaced,
 * which swaps names of equal length. Graphs with cycles are handed to TakeApart at the end, since
 * their shared pointers would otherwise keep each other alive.
 */
#include "data/record.h"

#include <numbers>

#include "data/enums/players.h"
#include "data/save/save_data.h"
#include "data/save/setting_data.h"
#include "tests/data/sample_records.h"

using namespace data;
using namespace engine;
using namespace Qv;
using QV::SVector3;
using QV::SVector3Int;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using testing::ThrowsMessage;

// Copies the entries out in iteration order, so that a set can be compared with a vector or an
// ElementsAre list, where order counts.
template <class Table>
static auto Entries(const Table& table) {
  std::vector<std::decay_t<decltype(*table.begin())>> all;
  for (const auto& e : table) all.push_back(e);
  return all;
}

// Expects the content of full.bin. It runs on the object as read, as read again after writing, and
// as copied, so it compares references within one graph and not with another.
static void ExpectFullSave(const Save& s) {
  EXPECT_EQ(s.currentChapter, EChapter(2));
  EXPECT_EQ(s.timePeriodCount, 12.5f);
  EXPECT_TRUE(s.timePeriodStopFlag);
  EXPECT_EQ(s.currentHeroId, EPlayerId::瓦德);
  EXPECT_EQ(s.saveInfo->id, 3u);
  EXPECT_EQ(s.saveInfo->time, (DateTime{637504311671234567, DateTime::Kind::Local}));
  EXPECT_EQ(s.saveInfo->name, "主线：出发");
  EXPECT_EQ(s.characterStyle->jieTou, 1);
  EXPECT_EQ(s.characterStyle->kanJia, -6);
  // Compares the pointers: one object reached through two members must not become two equal ones.
  EXPECT_EQ(s.sameStyle, s.characterStyle);
  EXPECT_FALSE(s.none);

  ASSERT_EQ(s.items.size(), 4u);
  const auto& a = s.items[0];
  const auto& b = s.items[1];
  EXPECT_EQ(a->itemId, 8u);
  EXPECT_EQ(b->itemId, 4000000000u);
  EXPECT_EQ(b->count, 99);
  // The two items refer to each other, and slot 3 repeats slot 0, so the reader has to link
  // objects that are not yet complete.
  EXPECT_EQ(a->next, b);
  EXPECT_EQ(b->next, a);
  EXPECT_FALSE(s.items[2]);
  EXPECT_EQ(s.items[3], a);

  EXPECT_THAT(s.ints, ElementsAre(1, -2, 2147483647));
  EXPECT_THAT(s.texts, ElementsAre("甲", std::nullopt, "", "😀 é"));
  EXPECT_THAT(s.points, ElementsAre(SVector3(1, 2.5f, -3)));
  EXPECT_THAT(s.team, ElementsAre(EPlayerId::浮叶));
  std::vector<int> sevens = {0, 7};
  // The loop starts at 21: the set holds the multiples of 7 from 0 to 133 without 14, in this
  // order.
  for (int i = 21; i <= 133; i += 7) sevens.push_back(i);
  EXPECT_EQ(Entries(s.taskIdSet), sevens);
  EXPECT_THAT(Entries(s.dialogAppeared), ElementsAre(4294967295u));
  EXPECT_THAT(Entries(s.murmurRecordSet), ElementsAre("喃喃"));
  EXPECT_EQ(s.cells.size(), 5u);
  EXPECT_TRUE(s.cells.contains({4, -4, 0}));

  EXPECT_EQ(s.haoGanDuDic, (Dictionary<int, int>{{102, -5}}));
  EXPECT_EQ(s.RedDot, (Dictionary<std::string, bool>{{"bag", true}}));
  ASSERT_EQ(s.resourceDic.size(), 1u);
  const ResourceStatus& status = **s.resourceDic.find(EPlayerId::红莲);
  EXPECT_EQ(status.statusPermanentDic, (Dictionary<int, EResourceStatus>{{3001, EResourceStatus::已交互}}));
  EXPECT_TRUE(status.statusTemporaryDic.empty());

  EXPECT_THAT(*s.arr, ElementsAre(3, 2, 1));
  EXPECT_THAT(*s.sarr, ElementsAre("a", std::nullopt, std::nullopt, std::nullopt, "b"));
  ASSERT_EQ(s.oarr->size(), 300u);
  EXPECT_FALSE(s.oarr->at(298));
  EXPECT_EQ(s.oarr->at(299), a);
  // An empty array and a missing one stay different.
  EXPECT_THAT(*s.jagged, ElementsAre(Array<int>{1}, Array<int>(), std::nullopt));
  EXPECT_THAT(*s.lol, ElementsAre(ElementsAre(1, 2), ElementsAre()));
  EXPECT_EQ(s.boxed.As<int>(), 42);
  EXPECT_EQ(s.l, std::numeric_limits<std::int64_t>::min());
  EXPECT_EQ(s.ul, std::numeric_limits<std::uint64_t>::max());
  EXPECT_EQ(s.s, -3);
  EXPECT_EQ(s.b, 200);
  EXPECT_EQ(s.sb, -100);
  EXPECT_EQ(s.c, u'中');
  EXPECT_DOUBLE_EQ(s.d, std::numbers::pi);
  EXPECT_EQ(s.m.digits, "12.34");
  // Ticks are 100 nanoseconds long, so this is 90.5 seconds.
  EXPECT_EQ(s.ts.ticks, 905'000'000);
  EXPECT_THAT(*s.bytes, ElementsAre(0, 255, 7));
  EXPECT_EQ(s.same1, "shared text");
  EXPECT_EQ(s.same2, "shared text");
  EXPECT_EQ(s.empty, "");
  EXPECT_EQ(s.nul, std::nullopt);
}

TEST(Records, KeepEveryKindOfMember) {
  auto save = ReadRecord<std::shared_ptr<Save>>(Sample("full.bin"), "full.bin");
  ExpectFullSave(*save);
  auto again = ReadRecord<std::shared_ptr<Save>>(WriteRecord(save), "again");
  ExpectFullSave(*again);
  auto copy = CopyRecord(save);
  ExpectFullSave(*copy);
  // Equal bytes mean that the copy has kept the sharing and the order of the entries too.
  EXPECT_EQ(WriteRecord(copy), WriteRecord(save));
  EXPECT_NE(copy->items[0], save->items[0]);
  for (auto* s : {&save, &again, &copy}) TakeApart(*s);
}

TEST(Records, AreWrittenLikeTheSamples) {
  const std::string fresh = Sample("fresh.bin"), table = Sample("table.bin"), cells = Sample("cells.bin");
  EXPECT_EQ(WriteRecord(ReadRecord<std::shared_ptr<Save>>(fresh, "fresh")), fresh);
  const auto rows = ReadRecord<Array<std::shared_ptr<TestTable>>>(table, "table");
  EXPECT_EQ(WriteRecord(rows), table);
  EXPECT_EQ(rows[0]->name, "绷带");
  EXPECT_EQ(rows[1]->name, std::nullopt);
  EXPECT_EQ(rows[1]->rate, std::numeric_limits<float>::infinity());
  const auto all = ReadRecord<OrderedSet<SVector3Int>>(cells, "cells");
  EXPECT_EQ(WriteRecord(all), cells);
  EXPECT_EQ(all.size(), 6667u);
  EXPECT_TRUE(all.contains({1, 1, 0}));
  EXPECT_FALSE(all.contains({1, 0, 0}));
}

namespace recordtest {

NAMED_ENUM(EColor, None = 0, 红 = 1)

struct Outer : Record {
  struct Inner : Record {
    int depth = 0;
    RECORD(Inner, depth)
  };
  std::vector<Inner> inner;  // held by value, but files store references
  Array<bool> flags;
  std::vector<OrderedSet<EColor>> sets;
  OrderedSet<std::int64_t> longs;
  Dictionary<EColor, Dictionary<std::string, std::vector<int>>> byColor;
  // The values are declared as the base class, so reading has to find the actual class from the
  // file; the test stores the outer record itself here.
  Dictionary<SVector3Int, std::shared_ptr<Record>> byCell;
  Array<Array<std::string>> words;
  std::vector<Value> anything;
  std::optional<int> maybe;
  std::optional<SVector3> place;
  DateTime at;
  // C# gives the hidden field of an auto-property a name that is no C++ identifier, so AS supplies
  // it.
  std::string father;
  std::shared_ptr<std::vector<int>> shared1, shared2;
  RECORD(Outer, inner, flags, sets, longs, byColor, byCell, words, anything, maybe, place, at,
         AS(father, "<Father>k__BackingField"), shared1, shared2)
};
REGISTER(Outer, Outer::Inner)

}  // namespace recordtest
using namespace recordtest;

TEST(Records, HoldContainersInContainers) {
  auto from = std::make_shared<Outer>();
  from->inner.resize(2);
  from->inner[1].depth = 5;
  from->flags = {true, false, true};
  from->sets = {{}, {EColor::红}};
  from->longs = {-1, 1};
  from->byColor = {{EColor::红, {{"a", {1, 2}}, {"b", {}}}}, {EColor::None, {}}};
  from->byCell = {{{1, 2, 3}, from}, {{0, 0, 0}, nullptr}};
  from->words = {{"x", "y"}, {}};
  from->anything = {
      5, "text", nullptr, from, SVector3(1, 2, 3), 2.5, EColor::红, DateTime{7}, Value::List{1, "b"}};
  from->maybe = 0;
  from->place = SVector3(1, 1, 1);
  from->at = {123456789, DateTime::Kind::Utc};
  from->father = "f";
  from->shared1 = from->shared2 = std::make_shared<std::vector<int>>(3, 9);

  const std::string bytes = WriteRecord(from);
  EXPECT_THAT(bytes, HasSubstr("recordtest.Outer+Inner"));
  for (auto to : {ReadRecord<std::shared_ptr<Outer>>(bytes, "bytes"), CopyRecord(from)}) {
    EXPECT_EQ(to->inner.at(1).depth, 5);
    EXPECT_THAT(to->flags, ElementsAre(true, false, true));
    EXPECT_EQ(to->sets, from->sets);
    EXPECT_EQ(to->longs, from->longs);
    EXPECT_EQ(to->byColor, from->byColor);
    // The inner reference must lead to the new object and not back to the source.
    EXPECT_EQ(*to->byCell.find({1, 2, 3}), to);
    EXPECT_EQ(to->words, from->words);
    EXPECT_EQ(to->anything[0].As<int>(), 5);
    EXPECT_EQ(to->anything[1].As<std::string>(), "text");
    EXPECT_TRUE(to->anything[2].Empty());
    EXPECT_EQ(to->anything[3].As<std::shared_ptr<Outer>>(), to);
    EXPECT_EQ(to->anything[4].As<SVector3>(), SVector3(1, 2, 3));
    EXPECT_EQ(to->anything[6].As<EColor>(), EColor::红);
    EXPECT_EQ(to->anything[7].As<DateTime>(), DateTime{7});
    EXPECT_EQ(to->anything[8].As<Value::List>().at(1).As<std::string>(), "b");
    // A present 0, which is not the same as no value.
    EXPECT_EQ(to->maybe, 0);
    EXPECT_EQ(to->place, SVector3(1, 1, 1));
    EXPECT_EQ(to->at, from->at);
    EXPECT_EQ(to->father, "f");
    EXPECT_EQ(to->shared1, to->shared2);
    EXPECT_THAT(*to->shared1, ElementsAre(9, 9, 9));
    TakeApart(to);
  }
  TakeApart(from);
}

// One level of recursion per link could exhaust the stack with 100,000 links, so writing, reading
// and copying have to cope with depth in another way.
TEST(Records, ChainsMayBeLong) {
  auto first = CopyRecord(std::make_shared<ItemData>());
  for (int i = 1; i < 100'000; ++i) {
    auto next = CopyRecord(std::make_shared<ItemData>());
    next->count = i;
    next->next = std::move(first);
    first = std::move(next);
  }
  const auto length = [](const ItemData* item) {
    int count = 0;
    for (; item; item = item->next.get()) ++count;
    return count;
  };
  // The temporary copy lives to the end of the expression, which keeps the raw pointer valid while
  // length walks the chain.
  EXPECT_EQ(length(CopyRecord(first).get()), 100'000);
  EXPECT_EQ(length(ReadRecord<std::shared_ptr<ItemData>>(WriteRecord(first), "chain").get()), 100'000);
}

TEST(Records, ClonesLeaveTheOriginalAlone) {
  auto item = std::make_shared<ItemData>();
  item->notStored = 7;
  item->next = std::make_shared<ItemData>();
  const auto clone = std::static_pointer_cast<ItemData>(item->DepthClone());
  clone->next->count = 3;
  EXPECT_EQ(item->next->count, 0);
  // RECORD does not list notStored, so the clone has the default and not the 7.
  EXPECT_EQ(clone->notStored, 0);
}

// Texts in these files carry their length in front, so both strings need the same size or the rest
// would be misread. The search begins anew after each change; a replacement that contains the
// searched text would never let it end. Text that does not occur leaves the bytes as they are.
static std::string Replaced(std::string bytes, std::string_view from, std::string_view to) {
  EXPECT_EQ(from.size(), to.size());
  for (std::size_t at; (at = bytes.find(from)) != std::string::npos;) bytes.replace(at, from.size(), to);
  return bytes;
}

TEST(Records, FilesMayHoldMoreOrLessThanTheClass) {
  const std::string bytes = Replaced(Sample("full.bin"), "saveInfo", "saveInfX");
  auto save = ReadRecord<std::shared_ptr<Save>>(bytes, "file");
  // The name saveInfX matches no member and is skipped, while saveInfo finds no value and stays
  // null; the members after it are still read correctly.
  EXPECT_FALSE(save->saveInfo);
  EXPECT_EQ(save->sameStyle->jieTou, 1);
  TakeApart(save);

  // A member that an older file lacks becomes 0, not its default. A list that was emptied stays empty.
  const std::string old =
      Replaced(WriteRecord(std::make_shared<QV::SettingData>()), "dialogSpeed", "dialogSpeeX");
  const auto settings = ReadRecord<std::shared_ptr<QV::SettingData>>(old, "old");
  EXPECT_EQ(settings->dialogSpeed, 0);
  EXPECT_EQ(settings->playSpeed, 1);
  const auto game = std::make_shared<QV::SaveData>();
  game->openData.illustrationOpen.clear();
  for (const auto& again :
       {CopyRecord(game), ReadRecord<std::shared_ptr<QV::SaveData>>(WriteRecord(game), "game")})
    EXPECT_TRUE(again->openData.illustrationOpen.empty());
}

TEST(Records, FaultsAreNamed) {
  const std::string full = Sample("full.bin");
  const auto read = [](const std::string& bytes) { ReadRecord<std::shared_ptr<Save>>(bytes, "my.file"); };
  const auto longText = std::make_shared<Save>();
  // 3 << 20 is 3,145,728 characters; writing accepts them and reading refuses.
  longText->empty = std::string(3 << 20, 'a');
  // Several cases change names in a good file. Swapping the two names behind their length byte 4
  // makes the date arrive at the text member, and SaveFileTrap is a known class that saveInfo
  // cannot hold. Messages are compared as parts, so a case may leave out the file name.
  const struct {
    std::string bytes;
    const char* message;
  } cases[] = {
      {"", "my.file: the file ends too early"},
      {"no record file at all", "my.file: not a record file"},
      {Sample("table.bin"), "my.file: holds an array, where Qv.Save is expected"},
      {Replaced(full, "Qv.SaveFileInfo", "Qv.SaveFileInfX"),
       "my.file: Qv.Save.saveInfo: unknown class Qv.SaveFileInfX"},
      {Replaced(full, "\x04time\x04name", "\x04name\x04time"),
       "Qv.SaveFileInfo.name: holds System.DateTime, where text"},
      {Replaced(full, "Qv.SaveFileInfo", "Qv.SaveFileTrap"), "Qv.SaveFileTrap, where Qv.SaveFileInfo"},
      {WriteRecord(longText), "a text too long"},
      {Replaced(full, "gen, Version", "abc, Version"), "unknown class Qv.Save of abc, Version"},
  };
  for (const auto& [bytes, message] : cases)
    EXPECT_THAT([&] { read(bytes); }, ThrowsMessage<RecordError>(HasSubstr(message)));
  // Cuts the file at 0, 7, 14 bytes and so on; a truncated file has to throw and must not yield a
  // partly filled save.
  for (std::size_t length = 0; length < full.size(); length += 7)
    EXPECT_THROW(read(full.substr(0, length)), RecordError) << length;
  // The wrong class is turned down before an object of it is made, so its constructor has not run.
  EXPECT_EQ(SaveFileTrap::made, 0);
}

TEST(Records, BindersIgnoreTheLibrary) {
  const std::string bytes = Replaced(Sample("table.bin"), "gen, Version", "abc, Version");
  QV::UBinder binder;
  // With a binder the class is looked up by its name alone, so the altered library name that fails
  // above is accepted.
  EXPECT_EQ((ReadRecord<Array<std::shared_ptr<Record>>>(bytes, "table", &binder).size()), 2u);
  EXPECT_EQ(binder.BindToType("any", "Qv.Save"), &Save::description());
  EXPECT_EQ(binder.BindToType("any", "Qv.Nobody"), nullptr);
}

TEST(Records, CanBeShownWithoutTheirClasses) {
  const std::string text = ShowRecord(Sample("full.bin"));
  EXPECT_THAT(text, StartsWith("Qv.Save #1\n  currentChapter = 2\n"));
  // The number after # tells objects apart: #50 twice is one item in two slots.
  EXPECT_THAT(text, HasSubstr("\n  items = [Qv.ItemData #50, Qv.ItemData #55, nothing, Qv.ItemData #50]\n"));
  EXPECT_THAT(text, HasSubstr("\n  RedDot = [\"bag\": True]\n"));
  EXPECT_THAT(text, HasSubstr("\n  time = 2021-03-04 05:06:07.1234567 local\n"));
  EXPECT_THAT(text, HasSubstr("\n  points = [(x 1, y 2.5, z -3)]\n"));
}

TEST(Vectors, CellsAreEqualByValue) {
  // Pins exact hash numbers, so a changed formula fails even if equal cells still hash alike.
  EXPECT_EQ(SVector3Int().GetHashCode(), 70778232);
  EXPECT_EQ(SVector3Int(1, 0, 0).GetHashCode(), -2017051127);
  EXPECT_TRUE(SVector3Int(1, 2, 3).Equals(SVector3Int(1, 2, 3)));
  EXPECT_FALSE(SVector3Int(1, 2, 3).Equals(SVector3Int(1, 2, 4)));
  EXPECT_FALSE(SVector3Int(1, 2, 3).Equals(SVector3(1, 2, 3)));
  EXPECT_FALSE(SVector3Int().Equals(nullptr));
}
