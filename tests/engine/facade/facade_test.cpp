/*
 * Sends notifications through a facade and records in `heard` who received them and in which
 * order. Listener notes each notification and can then run a function, which lets a test change
 * the facade in the middle of a delivery. Send clears the record first, so its result covers a
 * single notification.
 */
#include "engine/facade/facade.h"

using namespace engine;

namespace {

std::string heard;

struct Listener : Mediator {
  std::function<void()> then;
  Listener(std::string name, std::function<void()> then = nullptr)
      : Mediator(std::move(name)), then(std::move(then)) {}
  std::vector<std::string> ListNotificationInterests() const override { return {"hp", "mp"}; }
  void HandleNotification(const Notification& n) override {
    heard += name + ":" + n.name + "=" + std::to_string(n.body.As<int>()) + " ";
    if (then) then();
  }
};
struct Count : Command {
  // Counts within one instance, so a second `command1` proves that a new command was made for each
  // notification.
  int runs = 0;
  void Execute(const Notification& n) override { heard += "command" + std::to_string(++runs) + n.kind + " "; }
};
struct Data : Proxy {
  using Proxy::Proxy;
};

}  // namespace

struct FacadeTest : testing::Test {
  Facade facade;
  FacadeTest() { heard.clear(); }
  std::string Send(const char* name, Value body = {}, const char* kind = "") {
    heard.clear();
    facade.SendNotification(name, std::move(body), kind);
    return heard;
  }
};

TEST_F(FacadeTest, NotifiesCommandsAndInterestedMediators) {
  facade.RegisterMediator(std::make_shared<Listener>("a"));
  facade.RegisterMediator(std::make_shared<Listener>("b"));
  facade.RegisterCommand<Count>("hp");
  // The command runs before the mediators, which follow in the order they were registered. Reading
  // 2.9 as an int cuts it to 2.
  EXPECT_EQ(Send("hp", 2.9f, "x"), "command1x a:hp=2 b:hp=2 ");
  EXPECT_EQ(Send("hp", 3u), "command1 a:hp=3 b:hp=3 ");  // a fresh command
  EXPECT_EQ(Send("gold", 1), "");
  facade.RemoveCommand("hp");
  facade.RemoveMediator("a");
  EXPECT_EQ(Send("hp", 1), "b:hp=1 ");
}

TEST_F(FacadeTest, KeepsTheFirstMediatorOfAName) {
  const auto first = std::make_shared<Listener>("a"), second = std::make_shared<Listener>("a");
  facade.RegisterMediator(first);
  facade.RegisterMediator(second);
  EXPECT_EQ(facade.RetrieveMediator("a"), first.get());
  EXPECT_EQ(Send("mp", 1), "a:mp=1 ");
}

TEST_F(FacadeTest, ListenersMayComeAndGoWhileNotified) {
  // `a` is removed while its own handler runs, so it must stay alive until that returns. `b` is
  // gone before its turn and hears nothing; `c` hears only the next notification.
  facade.RegisterMediator(std::make_shared<Listener>("a", [&] {
    facade.RemoveMediator("a");
    facade.RemoveMediator("b");
    facade.RegisterMediator(std::make_shared<Listener>("c"));
  }));
  facade.RegisterMediator(std::make_shared<Listener>("b"));
  EXPECT_EQ(Send("hp", 1), "a:hp=1 ");
  EXPECT_EQ(Send("hp", 1), "c:hp=1 ");
}

TEST_F(FacadeTest, FindsProxiesByNameAndClass) {
  facade.RegisterProxy(std::make_unique<Data>("data"));
  facade.RegisterProxy(std::make_unique<Proxy>("plain"));
  EXPECT_NE(facade.RetrieveProxy<Data>("data"), nullptr);
  // The name exists, but the proxy is not a Data, so the result is null, just as for an unknown
  // name.
  EXPECT_EQ(facade.RetrieveProxy<Data>("plain"), nullptr);
  EXPECT_EQ(facade.RetrieveProxy("other"), nullptr);
}
