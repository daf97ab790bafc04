#include "story/interaction/scene_trigger_event.h"

#include "data/enums/characters.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "engine/physics/body.h"
#include "player/player_service.h"
#include "story/flow/track_flow.h"
#include "story/interaction/player_event_listener.h"
#include "tests/world/recorder.h"
#include "tests/world/rooms.h"
#include "tests/world/visitor.h"

using namespace QV;

// Two doors side by side, each with a smaller collider inside its trigger.
struct TriggersTest : RoomsTest {
  static constexpr int kLeft = static_cast<int>(EDoorId::酒馆门), kRight = static_cast<int>(EDoorId::铁门);
  Object* hero = nullptr;

  void Enter() {
    PutTemplate("Prefabs/MapObject/通用出入口",
                R"({"BoxCollider": [{"size": [4, 4], "trigger": true}, {"size": [1, 1], "trigger": true}]})");
    PutTemplate("Animation/UI/提示/InteractiveOk", "{}");
    PutRoom(EGameMap::酒馆, R"({"position": [0, 0], "DoorCharacter": {"doorId": "酒馆门"}},
                               {"position": [3, 0], "DoorCharacter": {"doorId": "铁门"}})");
    Begin();
    Maps().ChangeMap(EGameMap::酒馆);
    for (const int door : {kLeft, kRight})
      PlayerEventListener::AddObserver({EGameMap::酒馆, door, EPlayerEvent::按键点击},
                                       std::make_shared<NormalTask>());
    hero = NewObject("hero");
    PlayerService::Instance()->Hero = hero->Add<Visitor>();
    hero->Add<Body>();
    auto* feet = hero->Add<CircleCollider>();
    feet->SetRadius(0.1f);
    feet->SetTrigger(true);
    Walk(-9);
  }
  void Walk(float x) {
    hero->SetPosition({x, 0, 0});
    Frame(3);
  }
  static int Current() {
    const InteractiveEvent* event = PlayerEventListener::GetCurrentEvent();
    return event ? event->pe.characterId : 0;
  }
};

TEST_F(TriggersTest, SomethingAnswersWhileTheHeroStandsAtIt) {
  Enter();
  EXPECT_EQ(Current(), 0);
  Walk(0);
  EXPECT_EQ(Current(), kLeft);
  Walk(-1);  // away from its middle, but still inside
  EXPECT_EQ(Current(), kLeft);
  Walk(1.2f);
  EXPECT_EQ(Current(), kRight);  // the door that he reached last
  Walk(0);
  EXPECT_EQ(Current(), kLeft);  // he never left this door
  PlayerEventListener::GetCurrentEvent()->Trigger();
  Frame(3);
  EXPECT_EQ(Current(), 0);  // not available until he leaves and returns
  Walk(-9);
  Walk(0);
  EXPECT_EQ(Current(), kLeft);
  Walk(-9);
  EXPECT_EQ(Current(), 0);
}

TEST_F(TriggersTest, WhatIsShutSaysWhyOnceItIsUsed) {
  Enter();
  const auto way = PlayerEventListener::GetEvent({EGameMap::酒馆, kRight, EPlayerEvent::按键点击}).front();
  TaskCondition& need = way->conditionList.emplace_back();
  need.eCountOperation = EFlowCondition::完成任务;
  need.needed = true;
  need.murmurType = EMurmurOpenType::与需要完成任务的门互动;
  need.taskMovie = "shut";
  TrackFlow::Get()->tasks.push_back(way);
  Recorder<std::string> scripts("QV.EventMgr.PlayMovie");
  Walk(0);
  Walk(2);  // from one to the other
  EXPECT_EQ(Current(), kRight);
  EXPECT_TRUE(scripts.calls.empty());
  PlayerEventListener::GetCurrentEvent()->Trigger();
  EXPECT_EQ(scripts.calls, std::vector<std::string>{"shut"});

  Walk(4);  // out of the other door's reach
  EXPECT_EQ(Current(), 0);
  need.needed = false;  // it opens while he still stands there
  Frame(3);
  EXPECT_EQ(Current(), kRight);
}

TEST_F(TriggersTest, NobodyElseIsTakenForTheHero) {
  Enter();
  Object* trader = NewObject("凯夏");  // she has the same name as the second hero
  trader->Add<Body>();
  trader->Add<CircleCollider>()->SetTrigger(true);
  Frame(3);
  EXPECT_EQ(Current(), 0);
}

TEST_F(TriggersTest, AScriptMayLeadTheHeroThereAndAway) {
  Enter();
  const auto during = [&](float x) {
    auto list = std::make_shared<RunNeed>();
    auto wait = std::make_shared<SystemOperation>();
    wait->RunTime = 0.2f;
    (*wait->bools)[BaseEvent::Wait] = true;
    list->events = {wait};
    Events().Play(list, true, false);
    Walk(x);
    EXPECT_TRUE(Events().IsRun());
    Frame(30);
  };
  during(0);
  EXPECT_EQ(Current(), kLeft);
  during(-9);
  EXPECT_EQ(Current(), 0);
}
