/*
 * Replaces methods of a running program and puts the originals back. The macro at the head of each
 * Shop method passes the call to a replacement if there is one; otherwise the body runs. Tests
 * look up an Operation by type or full name, give it a Double, and call the method as usual.
 */
#include "engine/core/patch.h"

#include "engine/core/world.h"

using namespace engine;

namespace testpatch {

struct Shop : Component {
  RECORD(Shop)
  int made = 0;
  std::string steps;
  Shop() { PATCHABLE_NEW(Shop); }
  int Price(int item, float rate) const {
    PATCHABLE(Shop::Price, item, rate);
    return static_cast<int>(item * rate);
  }
  void Add(int n) {
    // The signature picks the overload, since `Shop::Add` alone would be ambiguous.
    PATCHABLE_OVERLOAD(void(Shop::*)(int), Shop::Add, n);
    made += n;
  }
  void Add(const std::string& s) {
    PATCHABLE_OVERLOAD(void(Shop::*)(const std::string&), Shop::Add, s);
    steps += s;
  }
  static std::string Hello(std::string name) {
    PATCHABLE_STATIC(Shop::Hello, name);
    return "hello " + name;
  }
  Routine Open(int n) {
    PATCHABLE_ROUTINE(Shop::Open, n);
    co_await NextFrame{};
    steps += "open";
  }
};
struct Branch : Shop {
  RECORD(Branch)
};
REGISTER(Shop, Branch)

struct Double : Patch {
  Operation* of;
  explicit Double(Operation* of) : of(of) {}
  Value Call(std::span<const Value> arguments) override {
    // Runs the body of the method itself; a normal call would lead back to this replacement.
    const Value result = of->CallOriginal(arguments);
    return result.number() ? Value(result.As<int>() * 2) : Value(result.As<std::string>() + "!");
  }
  // The arguments are taken by value because the routine outlives the call. The object comes
  // first, then the parameters.
  Routine Run(std::vector<Value> arguments) override {
    co_await NextFrame{};
    co_await NextFrame{};
    arguments[0].As<Shop*>()->steps += std::to_string(arguments[1].As<int>());
  }
};

}  // namespace testpatch
using namespace testpatch;

TEST(Patches, ReplaceAndRestoreOperations) {
  Shop* shop = World::Get().Create("shop")->Add<Branch>();
  // The count includes the object: shop, item and rate make 3.
  Operation* price = findOperation(typeid(*shop), "Price", 3);
  ASSERT_TRUE(price);
  EXPECT_EQ(price->name, "testpatch.Shop.Price");
  price->Replace(std::make_unique<Double>(price));
  EXPECT_EQ(shop->Price(10, 1.5f), 30);
  EXPECT_EQ(shop->Price(10, 1.5f), 30);

  Operation* hello = findOperations("testpatch.Shop.Hello").at(0);
  hello->Replace(std::make_unique<Double>(hello));
  EXPECT_EQ(Shop::Hello("you"), "hello you!");

  Operation* open = findOperation(typeid(*shop), "Open", 2);
  open->Replace(std::make_unique<Double>(open));
  shop->Run(shop->Open(7));
  // The replacement waits two frames. Just `7`, without `open`, shows that the original body did
  // not run.
  for (int i = 0; i < 3; ++i) World::Get().Step(0.01);
  EXPECT_EQ(shop->steps, "7");

  RestoreOperations();
  EXPECT_EQ(shop->Price(10, 1.5f), 15);
}

TEST(Patches, MessagesReachOperationsByName) {
  Object* object = World::Get().Create("shop");
  Shop* shop = object->Add<Branch>();
  object->Send("Add", 3.0);
  EXPECT_EQ(shop->made, 3);
  EXPECT_EQ(findOperations("testpatch.Shop.Add").size(), 2u);
}
