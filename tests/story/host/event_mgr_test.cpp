#include "story/host/event_mgr.h"

#include "data/enums/game.h"
#include "data/enums/rooms.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "engine/input/input.h"
#include "player/player_service.h"
#include "tests/world/recorder.h"
#include "tests/world/rooms.h"
#include "tests/world/visitor.h"

using namespace QV;

struct EventMgrTest : RoomsTest {
  Recorder<std::shared_ptr<BaseEvent>> ran{"QV.GameFacade.ExecuteEvent"};
  Recorder<EMurmurOpenType> murmurs{"QV.DialogueMgr.HitMurmurCondition"};
  int ended = 0;

  struct Entry {
    const char* name;
    bool wait = false;
    float delay = 0, runTime = 0;
  };
  std::shared_ptr<RunNeed> List(std::initializer_list<Entry> entries) {
    auto list = std::make_shared<RunNeed>();
    for (const Entry& entry : entries) {
      auto event = std::make_shared<SystemOperation>();
      event->name = entry.name;
      event->Delay = entry.delay;
      event->RunTime = entry.runTime;
      (*event->bools)[BaseEvent::Wait] = entry.wait;
      list->events.push_back(event);
    }
    list->action = [this] { ++ended; };
    return list;
  }
  static std::shared_ptr<UIOperation> EndOfSkipping() {
    auto end = std::make_shared<UIOperation>();
    end->name = "end";
    end->Delay = 5;
    end->eUIOperation = EUIOperation::打开关闭UI;
    end->onOff = EOnOff::关闭;
    end->uiName = UIName::UIInstruction;
    return end;
  }
  // Returns the names of the events that ran since the last call.
  std::string Ran() {
    std::string names;
    for (const auto& event : std::exchange(ran.calls, {})) names += event->name + " ";
    return names;
  }
  void Play(const std::shared_ptr<RunNeed>& list) { EXPECT_TRUE(Events().Play(list, true, false)); }
  static void Tenths(int count) { Frame(count, 0.1); }
};

TEST_F(EventMgrTest, EntriesWaitOrRunBesideTheList) {
  Begin();
  MapMgr::MapIsValid = true;
  Play(List({}));
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(Events().IsRun());
  EXPECT_FALSE(InputService::DisablePlayerInput());
  EXPECT_EQ(murmurs.calls, std::vector{EMurmurOpenType::任务1000触发后});

  Play(List({{"a"}, {"late", false, 0.55f}, {"b", true}, {"c", true, 0.25f, 0.45f}, {"d"}}));
  EXPECT_EQ(Ran(), "a b ");
  EXPECT_TRUE(Events().HasMore());
  EXPECT_EQ(Events().runState, "c->延迟等待0.25秒");
  EXPECT_TRUE(InputService::DisablePlayerInput());
  Tenths(3);
  EXPECT_EQ(Ran(), "c ");
  EXPECT_EQ(Events().runState, "c->运行完等待0.45秒");
  Tenths(3);
  EXPECT_EQ(Ran(), "late ");
  EXPECT_FALSE(Events().HasMore());
  UIService::IsWeatherOpen = true;  // delays pause while it is open
  Tenths(20);
  EXPECT_EQ(Ran(), "");
  UIService::IsWeatherOpen = false;
  Tenths(1);
  EXPECT_EQ(Ran(), "d ");
  EXPECT_EQ(ended, 2);
  EXPECT_EQ(Events().runState, "未运行");
}

TEST_F(EventMgrTest, OpensTheDiaryByItselfOnlyWhenThePlayerPauses) {
  Begin();
  const auto list = List({});
  auto diary = std::make_shared<UIOperation>();
  diary->name = "diary";
  diary->Delay = 1;
  diary->eUIOperation = EUIOperation::打开关闭UI;
  diary->uiName = UIName::UISave;
  (*diary->bools)[BaseEvent::Wait] = true;
  list->events = {diary};
  const auto press = [] {
    for (const bool down : {true, false}) {
      input::Send({.name = "MouseLeft", .down = down});
      Tenths(4);
    }
  };
  Play(list);
  for (int shot = 0; shot < 3; ++shot) press();
  EXPECT_EQ(Ran(), "");
  Tenths(7);
  EXPECT_EQ(Ran(), "diary ");

  Play(list);
  for (int step = 0; step < 4; ++step) press();
  EXPECT_EQ(Ran(), "diary ") << "the hero must not stand still for long because the player tries to walk";
}

TEST_F(EventMgrTest, PassesOverWhatIsNotMeant) {
  Begin();
  const auto list = List({{"test", true}, {"plain", true}, {"selected", true}});
  list->events[0]->debugMode = true;
  list->events.insert(list->events.begin(), nullptr);
  (*list->events[3]->bools)[BaseEvent::Selected] = true;
  Play(list);
  EXPECT_EQ(Ran(), "plain selected ");
  Events().Play(list, true, true);
  EXPECT_EQ(Ran(), "selected ");
  QVConfig::runningMode = ERunningMode::测试演出;
  list->start = 1;
  Play(list);
  EXPECT_EQ(Ran(), "test plain selected ");
  EXPECT_TRUE(MapMgr::MapIsValid);
}

TEST_F(EventMgrTest, SkipsToTheEndOfSkipping) {
  Begin();
  const auto list = List({{"beside", false, 9}, {"a", true, 3}, {"b", true}, {"c"}, {"d", true}});
  list->events.insert(list->events.begin() + 4, EndOfSkipping());
  Play(list);
  Tenths(1);
  Events().skipMovie = true;
  Tenths(1);
  EXPECT_EQ(Ran(), "a end d beside ");  // events whose delay was running are not skipped
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(Events().skipMovie);

  // A change of rooms that runs at the same time is sped up, but none of its steps is skipped.
  const auto told = List({{"a", true, 3}, {"b", true}});
  told->events.push_back(EndOfSkipping());
  Play(List({{"cover", true, 0, 3}, {"room", true}, {"uncover", true}}));
  Play(told);
  Events().skipMovie = true;
  Tenths(2);
  EXPECT_EQ(Ran(), "cover room uncover a end ");
}

TEST_F(EventMgrTest, ListsOverlapAndStopTogether) {
  Begin();
  const auto first = List({{"a", true, 1}, {"b", true}}), second = List({{"x", true, 2}, {"y", true}});
  Play(first);
  EXPECT_FALSE(Events().Play(second, false, false));
  Play(second);
  EXPECT_EQ(Events().runningList.size(), 2u);
  Tenths(11);
  EXPECT_EQ(Ran(), "a b ");
  EXPECT_EQ(ended, 1);
  EXPECT_TRUE(Events().IsRun());
  InputService::SetDisablePlayerInput(true);
  Play(List({{"m", true, 9}, {"n", true}}));
  Events().ForceStop();
  Tenths(1);
  EXPECT_EQ(Ran(), "");  // not even events whose delay was running
  EXPECT_FALSE(Events().IsRun());
  EXPECT_EQ(ended, 1);
  EXPECT_TRUE(InputService::DisablePlayerInput());
}

TEST_F(EventMgrTest, NobodyLeavesOrSavesInTheMiddleOfAScript) {
  PutRoom(EGameMap::酒馆);
  Begin();
  Maps().ChangeMap(EGameMap::酒馆);
  MapMgr::MapIsValid = true;
  PlayerService& players = *PlayerService::Instance();
  players.Hero = NewObject("hero")->Add<Visitor>();
  Play(List({{"a", true, 0.5f}}));
  EXPECT_FALSE(state->CopySave()) << "the saved game would go on without the rest of the script";
  EXPECT_FALSE(players.HandleBackCity()) << "the rest would happen without him";
  Tenths(7);
  UIService::IsDialogOpen = true;
  EXPECT_FALSE(state->CopySave()) << "the saved game would go on without the rest of the talk";
  UIService::IsDialogOpen = false;
  EXPECT_TRUE(state->CopySave());
  EXPECT_TRUE(players.HandleBackCity());
}
