/*
 * Checks which states FSM_C leaves, updates and enters as it moves through a tree of nested
 * states. The states write to the shared string `steps`: the name for an update, "+name" on
 * entering and "-name" on leaving. Go and Tick clear it first, so they return the effect of one
 * move or one update.
 */
#include "app/host/state_machine.h"

using namespace QVFw;

namespace {

std::string steps;

struct Step : State_C {
  std::string next;    // the state that update returns
  std::string answer;  // the event at which it changes to state "a"
  std::string update(float) override {
    steps += name + " ";
    // Empties `next` as it returns it, so a change is asked for once.
    return std::exchange(next, {});
  }
  void start() override { steps += "+" + name + " "; }
  void over() override { steps += "-" + name + " "; }
  std::string postEvent(const FSMEvent_C& e) override {
    return !answer.empty() && e.msg == answer ? "a" : "";
  }
};

}  // namespace

// root > game > {start, init > {a, b}}
struct StateMachineTest : testing::Test {
  FSM_C fsm;
  std::map<std::string, std::shared_ptr<Step>> states;

  StateMachineTest() {
    for (const auto& [name, father] :
         {std::pair{"game", ""}, {"start", "game"}, {"init", "game"}, {"a", "init"}, {"b", "init"}})
      fsm.addState(name, states[name] = std::make_shared<Step>(), father);
    fsm.init("start");
    steps.clear();
  }
  std::string Go(const std::string& name) {
    steps.clear();
    fsm.translation(name);
    return steps;
  }
  std::string Tick() {
    steps.clear();
    fsm.update(0);
    return steps;
  }
};

TEST_F(StateMachineTest, LeavesTheOldBranchAndEntersTheNew) {
  // "game" contains both states, so it is neither left nor entered.
  EXPECT_EQ(Go("b"), "-start +init +b ");
  EXPECT_EQ(Go("a"), "-b +a ");
  // Moving to the current state leaves and enters it again.
  EXPECT_EQ(Go("a"), "-a +a ");
  EXPECT_EQ(Go("nowhere"), "");
  // "init" is already active, so only its child is left.
  EXPECT_EQ(Go("init"), "-a ");
  EXPECT_EQ(Tick(), "game init ");
  EXPECT_EQ(Go("root"), "-init -game ");
  EXPECT_EQ(Go("a"), "+game +init +a ");
  EXPECT_EQ(fsm.myGetCurrState("init"), states["init"].get());
  EXPECT_EQ(states["a"]->getCurrState("b"), nullptr);
  steps.clear();
  fsm.shutdown();
  EXPECT_EQ(steps, "-a -init -game ");
}

TEST_F(StateMachineTest, TheFirstStateToNameAnotherEndsTheTick) {
  Go("b");
  states["game"]->next = "init";
  // "game" is updated first and names another state, so "init" and "b" get no update in this tick.
  EXPECT_EQ(Tick(), "game -b ");
  EXPECT_EQ(Tick(), "game init ");
}

TEST_F(StateMachineTest, EventsMoveItWhenAStateAnswers) {
  steps.clear();
  fsm.post("go");
  EXPECT_EQ(steps, "");
  states["start"]->answer = "go";
  fsm.post("go");
  EXPECT_EQ(steps, "-start +init +a ");
}

TEST_F(StateMachineTest, AStateWithoutItsFatherCannotBeReached) {
  fsm.addState("lost", std::make_shared<Step>(), "missing");
  // An unknown father makes the move do nothing, and the old state stays active.
  EXPECT_EQ(Go("lost"), "");
  EXPECT_EQ(Tick(), "game start ");
}
