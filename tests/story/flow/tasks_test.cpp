#include "data/enums/bearing.h"
#include "data/enums/characters.h"
#include "data/enums/players.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "story/flow/movie_converter.h"
#include "story/flow/track_flow.h"
#include "story/flow/track_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "tests/world/recorder.h"
#include "tests/world/rooms.h"

using namespace QV;

struct TasksTest : RoomsTest {
  TrackFlow& Flows() { return *GameFacade::GetTrackMgr()->trackFlow; }
  std::shared_ptr<Task> Make(int id, std::vector<int> next = {}) {
    auto task = std::make_shared<NormalTask>();
    task->tid = id;
    task->next = std::move(next);
    Flows().taskDic[id] = task;
    return task;
  }
  std::shared_ptr<Task> MakeForKey(int id, int flow, int weight) {
    auto task = Make(id);
    task->flowId = flow;
    task->weight = weight;
    task->evt = std::make_shared<PlayerEvent>(key);
    Flows().Accept(task);
    return task;
  }
  bool Finished(int id) { return state->saveData->finishedTask.contains(id); }
  const PlayerEvent key{EGameMap::酒馆, 103, EPlayerEvent::按键点击};
};

TEST_F(TasksTest, FollowOneAnotherFrameByFrame) {
  Begin();
  Make(10, {20, 30});
  Make(20, {40});
  Make(30);
  Make(40);
  Make(50)->evt = std::make_shared<PlayerEvent>(key);
  Flows().Accept(50);
  Flows().taskDic[40]->givs = {50};
  EXPECT_TRUE(Flows().Accept(10));
  EXPECT_FALSE(Flows().Accept(99));
  EXPECT_TRUE(Finished(10) && !Finished(20));
  Flows().CheckNextTask();
  EXPECT_TRUE(Finished(20) && Finished(30) && !Finished(40));
  EXPECT_TRUE(PlayerEventListener::CheckEventEffective(key));
  Flows().CheckNextTask();
  EXPECT_TRUE(Finished(40) && Finished(50));
  EXPECT_FALSE(PlayerEventListener::CheckEventEffective(key));
  EXPECT_TRUE(Flows().tasks.empty());
}

TEST_F(TasksTest, WaitUntilTheirConditionsHold) {
  Begin();
  const auto task = Make(10);
  task->conditionList.emplace_back();
  task->conditionList[0].eCountOperation = EFlowCondition::时间;
  task->conditionList[0].timePeriod = ETimePeriod::夜晚;
  task->loop = true;
  Flows().Accept(10);
  EXPECT_FALSE(Flows().CheckMonitorTask());
  state->saveData->currentTimePeriod = ETimePeriod::夜晚;
  EXPECT_TRUE(Flows().CheckMonitorTask());
  EXPECT_TRUE(Flows().tasks.empty());
  state->saveData->currentTimePeriod = ETimePeriod::白天;
  Flows().CheckNextTask();  // it waits again
  EXPECT_EQ(Flows().tasks.size(), 1u);
  Flows().RemoveTempTask();
  EXPECT_EQ(Flows().tasks.size(), 1u);
}

TEST_F(TasksTest, ASaveKeepsWhatFollowsAScriptThatStillRuns) {
  Begin();
  const auto task = Make(10, {20, TrackFlow::tempTaskIdStart + 1});
  task->givs = {30};
  Make(20);
  MakeForKey(30, 0, 1);
  Make(40, {50});
  Make(50);
  Flows().Accept(40);  // the next task begins in the next frame
  auto list = std::make_shared<RunNeed>();
  list->taskId = 10;
  list->events = {std::make_shared<SystemOperation>()};
  list->events[0]->Delay = 1;
  (*list->events[0]->bools)[BaseEvent::Wait] = true;
  Events().Play(list, true, false);
  SaveData saved;
  Flows().SaveTo(saved);
  EXPECT_EQ(std::vector(saved.taskIdSet.begin(), saved.taskIdSet.end()), (std::vector{50, 20}));
  EXPECT_TRUE(saved.finishedTask.contains(30));
}

TEST_F(TasksTest, TheWeightiestAnswersThePlayer) {
  Begin();
  MakeForKey(10, 1002, 5);
  MakeForKey(11, 1003, 5);
  MakeForKey(12, 9001, 5);
  PlayerEventListener::ExecuteEventWithCheck(key.map, key.characterId, key.playerEvent);
  EXPECT_TRUE(Finished(10) && !Finished(11) && !Finished(12));  // at equal weight, the story's first task
  MakeForKey(13, 9002, 7);
  PlayerEventListener::ExecuteEventWithCheck(key.map, key.characterId, key.playerEvent);
  EXPECT_TRUE(Finished(13) && !Finished(11));
  PlayerEventListener::ExecuteEventWithCheck(EGameMap::工坊, key.characterId, key.playerEvent);
  EXPECT_FALSE(Finished(11));  // 11 waits for an event in another room
}

TEST_F(TasksTest, ADoorsScriptLeadsToTheOtherSide) {
  Begin();
  const auto door = [](int index, EDoorId id, EGameMap map, int next) {
    auto made = std::make_shared<MapDoor>();
    made->index = index, made->doorId = id, made->mapId = map, made->nextDoorIndex = next;
    made->bornPos = {static_cast<float>(index), -1};
    auto config = std::make_shared<MapConfig>(map);
    config->door.doorList = {made};
    QVConfig::mapData->data[map] = config;
  };
  door(1, EDoorId::酒馆门, EGameMap::酒馆, 2);
  door(2, EDoorId::铁门, EGameMap::工坊, 1);
  state->saveData->currentHeroId = EPlayerId::瓦德;
  state->saveData->currentVodEzizId = EPlayerId::红莲;

  auto script = std::make_shared<EventData>();
  script->events = {std::make_shared<CameraOperation>(), std::make_shared<SceneOperation>(),
                    std::make_shared<CharacterOperation>(), std::make_shared<CameraOperation>()};
  MovieConverter::Conver("事件/场景传送", script, EGameMap::酒馆, static_cast<int>(EDoorId::酒馆门));
  ASSERT_EQ(script->events.size(), 6u);
  const auto& hero = dynamic_cast<CharacterOperation&>(*script->events[2]);
  const auto& partner = dynamic_cast<CharacterOperation&>(*script->events[3]);
  EXPECT_EQ(dynamic_cast<SceneOperation&>(*script->events[1]).map, EGameMap::工坊);
  EXPECT_EQ(hero.characterId, 1);
  EXPECT_EQ(hero.direction, EDirection::下左);
  EXPECT_EQ(hero.InitPosition.x, 2);
  EXPECT_EQ(partner.characterId, 2);
  EXPECT_EQ(partner.InitPosition.y, -0.5f);
  EXPECT_EQ(dynamic_cast<CameraOperation&>(*script->events[4]).eCameraOperation, ECameraOperation::跟随角色);
  EXPECT_TRUE(state->saveData->openData.CheckDoorOpened(1));

  const auto unknown = std::make_shared<EventData>(*script);
  MovieConverter::Conver("事件/场景传送", unknown, EGameMap::酒馆, 4999);
  EXPECT_EQ(unknown->events, script->events);

  Recorder<std::shared_ptr<Task>> jumps("QV.TrackMgr.AddTempFlow");
  QVConfig::RelocateDoor(1);
  QVConfig::RelocateDoor(7);  // there is no such door
  ASSERT_EQ(jumps.calls.size(), 1u);
  MovieConverter::Conver(jumps.calls[0]->SpeMovs[0].movName, script, EGameMap::None, 0);
  EXPECT_EQ(dynamic_cast<SceneOperation&>(*script->events[1]).map, EGameMap::酒馆);
}
