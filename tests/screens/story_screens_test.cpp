// The screens that the story shows over the game.
#include "data/enums/rooms.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/tables/config_data.h"
#include "data/tables/world.h"
#include "engine/ui/picture.h"
#include "framework/event_types.h"
#include "player/player_service.h"
#include "screens/misc/ui_timer.h"
#include "screens/story/ui_custom.h"
#include "screens/story/ui_elevator.h"
#include "screens/story/ui_instruction.h"
#include "story/flow/movie_converter.h"
#include "story/flow/track_flow.h"
#include "story/flow/track_mgr.h"
#include "story/interaction/interactive_event.h"
#include "tests/world/rooms.h"

using namespace QV;

struct StoryScreensTest : RoomsTest {
  static TrackFlow& Flows() { return *GameFacade::GetTrackMgr()->trackFlow; }
  static std::shared_ptr<Task> Make(int id, std::vector<int> next = {}) {
    auto task = std::make_shared<NormalTask>();
    task->tid = id;
    task->tname = "T" + std::to_string(id);
    task->next = std::move(next);
    Flows().taskDic[id] = task;
    return task;
  }
  static void Press(const std::string& key) {
    for (const bool down : {true, false}) Send({.name = key, .down = down});
  }
  static bool Shows(UIName name) { return UIService::Instance()->IsPopOpened(name); }
};

// --- The elevator

struct ElevatorTest : StoryScreensTest {
  std::shared_ptr<Task> door;
  ObjectEvent* elevator = nullptr;

  void SetUp() override {
    PutContent("UIElevator");
    Begin();
    MapMgr::MapIsValid = true;
    ConfigDataManager::Rows stops;
    const EGameMap rooms[] = {EGameMap::初始房间, EGameMap::生活区, EGameMap::关卡1_1, EGameMap::关卡2_1,
                              EGameMap::关卡3_1};
    for (const std::uint32_t id : {2, 1, 5, 3, 4}) {
      auto stop = std::make_shared<ElevatorTable>();
      stop->id = id;
      stop->mapId = static_cast<std::uint32_t>(rooms[id - 1]);
      stop->doorIndex = static_cast<int>(id);
      stops.push_back(stop);
      auto config = std::make_shared<MapConfig>(rooms[id - 1]);
      auto& way = config->door.doorList.emplace_back(std::make_shared<MapDoor>());
      way->index = stop->doorIndex;
      way->mapId = rooms[id - 1];
      QVConfig::mapData->data[rooms[id - 1]] = config;
    }
    ConfigDataManager::addConfigData(&ElevatorTable::description(), stops);
    for (const std::uint32_t open : {1, 2, 4}) state->saveData->openData.OpenElevator(open);
    elevator = NewObject("icon")->Add<ObjectEvent>();
    errors.clear();
  }
  // Opens the elevator at the stop in `room`.
  UIElevator* Open(EGameMap room, std::vector<int> next = {20}) {
    door = elevator->doorTask = Make(10, std::move(next));
    door->evt = std::make_shared<PlayerEvent>(room, 4101, EPlayerEvent::按键点击);
    Flows().Accept(door);
    auto* screen = UIService::Instance()->Open<UIElevator>(UIName::UIElevator, {elevator});
    if (screen) screen->alphaEnd = true;
    return screen;
  }
};

TEST_F(ElevatorTest, ListsTheOtherStopsAndGreysThoseThatAreClosed) {
  UIElevator* screen = Open(EGameMap::关卡1_1);
  ASSERT_TRUE(screen);
  std::string rows;
  for (const Object* row : screen->optionParent->children()) rows += row->name;
  EXPECT_EQ(rows, "12450");
  std::string cells;
  for (const auto& cell : screen->interactives) cells += std::to_string(cell->id);
  EXPECT_EQ(cells, "1240");
  EXPECT_EQ(screen->nowUIInteractive->id, 1u);
  EXPECT_TRUE(InputService::DisablePlayerInput());
  screen->Trigger(&screen->interactives.back()->object());
  EXPECT_FALSE(UIService::Instance()->IsOpened(UIName::UIElevator));
  EXPECT_FALSE(InputService::DisablePlayerInput());
  EXPECT_EQ(Flows().tasks.size(), 1u);  // the task still waits
}

TEST_F(ElevatorTest, LeavesAndArrivesByTheScriptsOfTheWay) {
  struct Ride {
    EGameMap from;
    int to;
    const char *leaves, *arrives;
  };
  for (const Ride& ride : {Ride{EGameMap::生活区, 4, "电梯离开生活区下行", "电梯进入地下2层上到下"},
                           Ride{EGameMap::生活区, 1, "电梯离开生活区上行", "电梯进入初始房间动画"},
                           Ride{EGameMap::关卡1_1, 2, "电梯离开地下1层上行", "电梯进入生活区下到上"},
                           Ride{EGameMap::初始房间, 2, "电梯离开初始房间动画", "电梯进入生活区上到下"}}) {
    const auto transfer = Make(20);
    UIElevator* screen = Open(ride.from);
    ASSERT_TRUE(screen);
    for (const auto& cell : std::vector(screen->interactives))
      if (cell && cell->id == static_cast<std::uint32_t>(ride.to)) screen->Trigger(&cell->object());
    EXPECT_EQ(door->fixedMov->eventName, std::string("出入口/") + ride.leaves);
    ASSERT_EQ(transfer->SpeMovs.size(), 1u);
    EXPECT_TRUE(state->saveData->finishedTask.contains(door->tid));

    auto script = std::make_shared<EventData>();
    script->events = {std::make_shared<CameraOperation>(), std::make_shared<SceneOperation>(),
                      std::make_shared<CharacterOperation>()};
    Flows().currentTask = transfer;
    ASSERT_TRUE(MovieConverter::Conver(transfer->SpeMovs[0].movName, script, EGameMap::None, 0));
    EXPECT_EQ(dynamic_cast<SceneOperation&>(*script->events[1]).map,
              QVConfig::mapData->GetDoor(ride.to)->mapId);
    ASSERT_EQ(transfer->next.size(), 1u);
    EXPECT_EQ(Flows().taskDic[transfer->next[0]]->tname, std::string("出入口/") + ride.arrives);
    Flows().Addition(transfer);
    EXPECT_TRUE(transfer->next.empty());  // else the next ride would arrive twice
    Flows().taskNextList.clear();
  }
}

TEST_F(ElevatorTest, GivesControlBackWhenItCannotGoAnywhere) {
  elevator->doorTask = nullptr;
  EXPECT_FALSE(UIService::Instance()->OpenUI(UIName::UIElevator, {elevator}));
  EXPECT_THAT(std::exchange(errors, ""), testing::HasSubstr("没有任务等待电梯\n"));
  UIElevator* screen = Open(EGameMap::生活区, {});  // without a task for the ride
  screen->Trigger(&screen->interactives.front()->object());
  EXPECT_EQ(std::exchange(errors, ""), "电梯任务没有后续传送：T10\n");
  ConfigDataManager::addConfigData(&ElevatorTable::description(), {});
  EXPECT_FALSE(Open(EGameMap::生活区));
  EXPECT_EQ(std::exchange(errors, ""), "电梯没有其他楼层\n");
  EXPECT_FALSE(InputService::DisablePlayerInput());
}

// --- Pictures, skipping, waiting

TEST_F(StoryScreensTest, PicturesHearOnlyOfThemselves) {
  PutContent("UICustom");
  Begin();
  const auto picture = [](const std::string& name) {
    auto operation = std::make_shared<UIOperation>();
    operation->ImageName = name;
    operation->picShowType = EPicShowType::立即显示;
    operation->RunTime = 1;
    return operation;
  };
  const auto first = picture("a.png"), second = picture("b.png");
  second->coverType = ECoverType::遮住对话;
  second->AutoClose = true;
  second->picCloseType = EPicCloseType::淡出;
  second->picCloseTime = 0.5f;
  const Ref<UICustom> a = UIService::Instance()->Open<UICustom>(UIName::UICustom, {first});
  const Ref<UICustom> b = UIService::Instance()->Open<UICustom>(UIName::UICustom, {second});
  ASSERT_TRUE(a && b);  // their textures are missing, which is logged
  Frame();
  EXPECT_EQ(a->basePanel->depth, 1011);
  EXPECT_EQ(b->basePanel->depth, 1017);

  const auto move = picture("b.png");
  move->moveTarget = {100, 0};
  move->moveTime = 0.5f;
  game.SendNotification(QVEventType::UI_CUSTOM_MOVE, move);
  Frame(40);
  EXPECT_EQ(b->imageSprite->object().localPosition().x, 100);
  EXPECT_EQ(a->imageSprite->object().localPosition().x, 0);
  game.SendNotification(QVEventType::UI_CUSTOM_CLOSE, picture("a.png"));
  EXPECT_FALSE(a);
  Frame(30);
  ASSERT_TRUE(b);
  EXPECT_LT(b->basePanel->alpha, 1);
  Frame(30);
  EXPECT_FALSE(b);
}

TEST_F(StoryScreensTest, TheSecondPressSkips) {
  PutContent("UIInstruction");
  Begin();
  auto* screen = UIService::Instance()->Open<UIInstruction>(UIName::UIInstruction, {EInstructionType::跳过});
  ASSERT_TRUE(screen);
  Frame(2);
  const Object& hint = screen->skipTip->object();
  Press("Space");
  EXPECT_TRUE(hint.active());
  Press("A");
  EXPECT_FALSE(Events().skipMovie);
  Frame(125);
  EXPECT_FALSE(hint.active());
  Press("Space");
  Press("Space");
  EXPECT_TRUE(Events().skipMovie);
  EXPECT_FALSE(Shows(UIName::UIInstruction));
}

TEST_F(StoryScreensTest, ATaskWaitsItsTimeAndNothingLeavesItHanging) {
  PutContent("UITimer");
  Begin();
  MapMgr::MapIsValid = true;
  Frame();  // the story begins
  const auto wait = [](int id) {
    const auto task = Make(id);
    task->waittime = std::make_shared<JustWaitTime>();
    task->waittime->delaytime = 1;
    Flows().Accept(task);
    return task;
  };
  const auto finished = [this](int id) { return state->saveData->finishedTask.contains(id); };
  const auto first = wait(10);
  Frame(50);
  EXPECT_FALSE(first->IsExecuted);
  UIService::Instance()->AllowPlayerInput();  // as a talk that closes does
  EXPECT_FALSE(PlayerService::Instance()->CheckControllable());
  Frame(20);
  EXPECT_TRUE(first->IsExecuted);
  EXPECT_TRUE(finished(10));
  EXPECT_FALSE(Shows(UIName::UITimer));

  const auto given = wait(20), other = wait(30);
  Flows().GiveUp(20);  // stops both
  Frame(70);
  EXPECT_FALSE(Shows(UIName::UITimer));
  EXPECT_FALSE(given->IsExecuted || other->IsExecuted);
  EXPECT_TRUE(Flows().IsContantTask(30));

  const auto later = wait(35);
  UIService::Instance()->CloseAllPop();  // as a change of rooms does
  Frame(70);
  EXPECT_TRUE(later->IsExecuted);

  wait(40);
  Flows().tasks.clear();
  Frame(2);
  EXPECT_FALSE(Shows(UIName::UITimer));
  EXPECT_FALSE(InputService::DisablePlayerInput());
}

TEST(TimerTexts, AreOfMinutesAndOfUnits) {
  for (const auto& [text, shown] :
       {std::pair{"12.5", "12:30"}, {"7.25", "7:15"}, {"3", "3:00"}, {"12.", "12:00"}, {"0.05", "0:03"}})
    EXPECT_EQ(UITimer::ChangeDecimalTimeToShowTime(text), shown);
  EXPECT_EQ(UITimer::parseTimeSeconds(3725, 0), "1hour2minute5second");
  EXPECT_EQ(UITimer::parseTimeSeconds(3725, 1), "1hour2minute");
  EXPECT_EQ(UITimer::parseTimeSeconds(90061, 0), "1day1hour1minute1second");
  EXPECT_EQ(UITimer::parseTimeSeconds(90061, 1), "1day1hour1minute");
  EXPECT_EQ(UITimer::parseTimeSeconds(59, 1), "59second");
}
