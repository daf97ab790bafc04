/*
 * Checks objects that end themselves, a counter with a period, and sorting of part of a list. Time
 * passes only through World::Step, so each lifetime can be counted in steps.
 */
#include "framework/small_components.h"

#include "engine/core/world.h"
#include "framework/helper/counter.h"
#include "framework/helper/object_util.h"

using namespace QVFw;

TEST(SmallComponents, ObjectsDestroyThemselvesInGameTime) {
  World& world = World::Get();
  for (const int type : {0, 1}) {
    Ref<Object> object = NewObject("spark");
    object->Add<DestroySelf>()->_destroySelfType = type;
    world.Step(0.1);
    world.SetTimeScale(0);
    // Two seconds of steps at time scale 0 must not bring the end nearer.
    for (int i = 0; i < 20; ++i) world.Step(0.1);
    EXPECT_TRUE(object);
    world.SetTimeScale(1);
    // Together with the first step this makes 0.9 seconds of game time; the three steps after it
    // pass 1 second, and the Ref turns false.
    for (int i = 0; i < 8; ++i) world.Step(0.1);
    EXPECT_TRUE(object);
    for (int i = 0; i < 3; ++i) world.Step(0.1);
    EXPECT_FALSE(object);
  }
}

TEST(SmallComponents, Counters) {
  Counter counter{.period = 10};
  EXPECT_FALSE(counter.IncCounter(4));
  EXPECT_FALSE(counter.IncCounter(4));
  EXPECT_TRUE(counter.IncCounter(4));
  counter.pause = true;
  // While paused, the counter stays at 12 but still reports that its period of 10 is reached.
  EXPECT_TRUE(counter.IncCounter(4));
  counter.DecCounter(20);
  EXPECT_EQ(counter.counter, 12u);
  counter.pause = false;
  // The counter is unsigned, so taking 20 from 12 has to stop at 0 instead of wrapping round.
  counter.DecCounter(20);
  EXPECT_EQ(counter.counter, 0u);
}

TEST(SmallComponents, SortsAPartOfAList) {
  struct ByNumber : LDObjectUtil::CompareBase {
    ByNumber() { DoHaveSimpleSort = false; }
    int Compare(const Value& x, const Value& y) override {
      const int a = x.As<int>(), b = y.As<int>();
      return a < b ? -1 : a > b;
    }
  } byNumber;
  std::vector<Value> list{9, 8, 5, 1, 5, 3, 7, 0};
  // The arguments are a start and a count: 5, 1, 5, 3 from index 2 are sorted, and their
  // neighbours stay.
  LDObjectUtil::QuickSort(list, &byNumber, 2, 4);
  std::vector<int> numbers;
  for (const Value& value : list) numbers.push_back(value.As<int>());
  EXPECT_EQ(numbers, (std::vector<int>{9, 8, 1, 3, 5, 5, 7, 0}));

  std::vector<Value> many;
  for (int i = 20000; i > 0; --i) many.push_back(i);
  // Falling input is a hard case for a quicksort with a badly chosen pivot. The first 5000 values
  // are 20000 down to 15001.
  LDObjectUtil::QuickSort(many, &byNumber, 0, 5000);
  EXPECT_EQ(many[0].As<int>(), 15001);
  EXPECT_EQ(many[4999].As<int>(), 20000);
  LDObjectUtil::QuickSort(many, &byNumber, 19999, 2);  // beyond the end
}
