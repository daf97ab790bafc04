/*
 * Checks how declared enumerations, records, values and dictionaries behave at run time. The small
 * class chain below is registered once, then looked up by name, built through its description and
 * filled from a Value holding named fields. The dictionary test stands alone and fixes the order
 * of iteration after erasures.
 */
#include "engine/types/type.h"

#include "engine/core/world.h"

namespace testtypes {

NAMED_ENUM(EPlayer, None = 0, 瓦德 = 1, 红莲, 浮叶 = 51)

struct Base : engine::Record {
  int id = 0;
  RECORD(Base, id)
};
struct Item : Base {
  std::string content;
  EPlayer owner = EPlayer::None;
  std::vector<engine::Vec3> points;
  engine::Dictionary<std::string, int> counts;
  std::shared_ptr<Item> next;
  // Left out of RECORD, so the list of fields expected below lacks it.
  int notStored = 0;
  RECORD(Item, AS(content, "_Content"), owner, points, counts, next)
};
struct Plain : Item {};  // without a RECORD of its own
struct Last : Plain {
  float rate = 0;
  RECORD(Last, rate)
};
REGISTER(Base, Item, Last)

}  // namespace testtypes

using namespace engine;
using namespace testtypes;

TEST(Types, NamesOfEnumerationsAreData) {
  EXPECT_EQ(nameOf(EPlayer::红莲), "红莲");
  EXPECT_EQ(parse<EPlayer>("浮叶"), EPlayer::浮叶);
  EXPECT_EQ(parse<EPlayer>("nobody"), std::nullopt);
  EXPECT_EQ(nameOf(static_cast<EPlayer>(7)), "7");
}

TEST(Types, DescribeClassesBasesFirst) {
  const RecordType* last = findType("testtypes.Last");
  ASSERT_TRUE(last);
  EXPECT_EQ(findTypeByShortName("Last"), last);
  // Plain has no RECORD, so the described base of Last is Item.
  EXPECT_EQ(last->Base(), findType("testtypes.Item"));
  std::vector<std::string> names;
  for (const Field& f : last->Fields()) names.push_back(f.name);
  EXPECT_EQ(names, (std::vector<std::string>{"id", "_Content", "owner", "points", "counts", "next", "rate"}));

  const auto made = std::static_pointer_cast<Record>(last->Make());
  EXPECT_EQ(&made->type(), last);
  EXPECT_TRUE(made->type().Is(Base::description()));
}

TEST(Types, ValuesConvertNumbersAndNothingElse) {
  EXPECT_EQ(Value(5).As<float>(), 5.0f);
  EXPECT_EQ(Value(-1.9f).As<int>(), -1);
  // Too large for an int, so it ends at the limit instead of overflowing.
  EXPECT_EQ(Value(1e20).As<int>(), std::numeric_limits<int>::max());
  EXPECT_EQ(Value(EPlayer::瓦德).As<int>(), 1);
  EXPECT_EQ(Value("浮叶").As<EPlayer>(), EPlayer::浮叶);
  EXPECT_FALSE(Value(5).Is<std::string>());
  EXPECT_FALSE(Value("5").Is<int>());
  EXPECT_FALSE(Value().Is<int>());
  EXPECT_EQ(Value("5").As<int>(), 0);  // logged
  EXPECT_EQ(Value([](int a, int b) { return a - b; }).Is<int>(), false);
  const std::function<int(int, int)> minus = [](int a, int b) { return a - b; };
  EXPECT_EQ(Value(minus).As<std::function<float(int, float)>>()(5, 3), 2.0f);
}

TEST(Types, ValuesFillRecordsByName) {
  Value::Fields fields;
  fields["id"] = 7.0;
  fields["_Content"] = "绷带";
  fields["owner"] = "红莲";
  Value::Fields counts;
  counts["a"] = 1;
  fields["counts"] = counts;
  std::shared_ptr<Item> item;
  ASSERT_TRUE(Value(fields).To(item));
  EXPECT_EQ(item->id, 7);
  EXPECT_EQ(item->content, "绷带");
  EXPECT_EQ(item->owner, EPlayer::红莲);
  EXPECT_EQ(item->counts["a"], 1);
  // A pointer converts to a base of the object's class, but gives null for a class the object
  // doesn't have.
  EXPECT_EQ(Value(item).As<std::shared_ptr<Base>>(), item);
  EXPECT_EQ(Value(item).As<Last*>(), nullptr);

  // One name that no field bears fails the whole conversion, and the pointer stays null.
  fields["wrong"] = 1;
  std::shared_ptr<Item> other;
  EXPECT_FALSE(Value(fields).To(other));
  EXPECT_FALSE(other);
}

TEST(Dictionaries, RefillTheLastFreedSlotFirst) {
  Dictionary<int, int> d;
  for (int i = 0; i < 5; ++i) d[i] = i;
  d.erase(1);
  d.erase(3);
  d[10] = 10;
  d[11] = 11;
  d[12] = 12;
  std::vector<int> keys;
  for (const auto& [key, value] : d) keys.push_back(key);
  // Freed slots are reused last first: 10 takes slot 3, 11 takes slot 1, and 12 finds none free
  // and is appended. Iteration follows the slots, not the order of insertion.
  EXPECT_EQ(keys, (std::vector<int>{0, 11, 2, 10, 4, 12}));
  EXPECT_EQ(d.size(), 6u);
  EXPECT_FALSE(d.insert(12, 0));
  EXPECT_EQ(*d.find(12), 12);
  EXPECT_FALSE(d.find(1));
}
