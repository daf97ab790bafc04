#include "world/map.h"

#include "data/enums/bearing.h"
#include "data/enums/characters.h"
#include "data/enums/maps.h"
#include "data/enums/players.h"
#include "data/enums/rooms.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/save/save_service.h"
#include "data/tables/config_data.h"
#include "data/tables/texts.h"
#include "enemies/enemy.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "tests/world/recorder.h"
#include "tests/world/rooms.h"
#include "tests/world/visitor.h"
#include "world/door_character.h"

using namespace QV;

namespace {

template <class T>
std::shared_ptr<T> Awaited(std::shared_ptr<T> event) {
  (*event->bools)[BaseEvent::Wait] = true;
  return event;
}

std::shared_ptr<CameraOperation> Cover(MotionMask action) {
  auto cover = Awaited(std::make_shared<CameraOperation>());
  cover->eCameraOperation = ECameraOperation::屏幕遮罩;
  cover->fadeAction = action;
  return cover;
}

}  // namespace

struct MapTest : RoomsTest {
  void Enter(EGameMap map) {
    Maps().ChangeMap(map);
    MapMgr::MapIsValid = true;
    Frame(2);
  }
};

TEST_F(MapTest, ARoomThatCannotLoadLeavesThePlayerInTheOldOne) {
  PutRoom(EGameMap::酒馆);
  Begin();
  Enter(EGameMap::酒馆);
  const Ref<RoleCharacter> guest = Add(kGuest, {3, 2});
  PlayerService::Instance()->characterControlled = guest;
  const auto stays = [&] {
    EXPECT_EQ(MapMgr::nowMapId, EGameMap::酒馆);
    EXPECT_EQ(Maps().FoundRole(kGuest), guest.get());
    EXPECT_EQ(PlayerService::Instance()->characterControlled.get(), guest.get());
    EXPECT_TRUE(MapMgr::MapIsValid);
    EXPECT_FALSE(InputService::DisablePlayerInput());
    EXPECT_NE(errors.find("没有地图资源：工坊"), errors.npos);
    errors.clear();
  };
  Maps().ChangeMap(EGameMap::工坊);
  stays();

  // An event script changes the room, then adds characters: they appear in the new room, not in the old one.
  auto list = std::make_shared<RunNeed>();
  auto room = Awaited(std::make_shared<SceneOperation>());
  room->eMapOperation = EMapOperation::创建场景;
  room->map = EGameMap::工坊;
  auto host = Awaited(std::make_shared<CharacterOperation>());
  host->eActorOperation = EActorOperation::创建角色;
  host->characterId = kOther;
  list->events = {Cover(MotionMask::淡入), room, host, Cover(MotionMask::淡出)};
  Events().Play(list, true, false);
  Frame(120);
  EXPECT_FALSE(Events().IsRun());
  stays();
  EXPECT_FALSE(Maps().FoundRole(kOther));
}

TEST_F(MapTest, ChangesRoomsOneAfterTheOther) {
  PutRoom(EGameMap::酒馆);
  PutRoom(EGameMap::城镇广场);
  Begin();
  const auto enter = [](EGameMap map, int person) {
    auto list = std::make_shared<RunNeed>();
    auto room = std::make_shared<SceneOperation>();
    room->eMapOperation = EMapOperation::创建场景;
    room->map = map;
    (*room->bools)[BaseEvent::Wait] = true;
    auto host = std::make_shared<CharacterOperation>();
    host->eActorOperation = EActorOperation::创建角色;
    host->characterId = person;
    (*host->bools)[BaseEvent::Wait] = true;
    list->events = {Cover(MotionMask::淡入), room, host, Cover(MotionMask::淡出)};
    Events().Play(list, true, false);
  };
  enter(EGameMap::酒馆, kGuest);
  Frame(3);
  enter(EGameMap::城镇广场, kOther);
  Frame(240);
  EXPECT_FALSE(Events().IsRun());
  EXPECT_EQ(MapMgr::nowMapId, EGameMap::城镇广场);
  EXPECT_TRUE(Maps().FoundRole(kOther));
  EXPECT_FALSE(Maps().FoundRole(kGuest)) << "he belongs to the first one";
}

TEST_F(MapTest, ComesBackToARoomAsItWas) {
  PutRoom(EGameMap::酒馆);
  PutRoom(EGameMap::酒馆战斗场景);
  PutRoom(EGameMap::城镇广场);
  Begin();
  Enter(EGameMap::酒馆);
  RoleCharacter* guest = Add(kGuest, {3, 2});
  Frame();
  guest->woodenChild = true;
  guest->SetDirection(EDirection::向左);
  guest->modelPosture = EModelPosture::坐姿;
  NewObject("rat", Maps().nowMapTrans.get())->Add<Enemy>()->movePoint = 0;
  NewObject("thrown", Maps().nowMapTrans.get())->Add<Enemy>()->ignoreCounting = true;
  NewObject("corpse", Maps().nowMapTrans.get())->Add<Enemy>()->isDead = true;
  EXPECT_EQ(Maps().SaveMapData()->roleList.size(), 1u);  // enemies are not saved
  Enter(EGameMap::酒馆战斗场景);
  EXPECT_EQ(MapMgr::lastMapId, EGameMap::酒馆);
  EXPECT_EQ(state->GetRoomArriveTime(EGameMap::酒馆), 1);
  EXPECT_FALSE(Maps().FoundRole(kGuest));
  ASSERT_TRUE(Maps().lastMapData);

  int loaded = 0;
  Maps().RestoreMap(Maps().lastMapData, [&] { ++loaded; });
  Frame(180);
  EXPECT_EQ(loaded, 1);
  EXPECT_EQ(MapMgr::nowMapId, EGameMap::酒馆);
  EXPECT_TRUE(MapMgr::MapIsValid);
  RoleCharacter* again = Maps().FoundRole(kGuest);
  ASSERT_TRUE(again);
  EXPECT_EQ(again->object().position(), (Vec3{3, 2, QVConfig::mapZ}));
  EXPECT_EQ(again->currentDirection, EDirection::向左);
  EXPECT_EQ(again->modelPosture, EModelPosture::坐姿);
  EXPECT_TRUE(again->woodenChild);

  Maps().RestoreMap(nullptr);  // an old save, without a room to return to
  Frame(180);
  EXPECT_EQ(MapMgr::nowMapId, EGameMap::城镇广场);
  EXPECT_FALSE(Maps().mapComponent->isRestoredMap) << "nobody was saved there: its own people come";
  EXPECT_TRUE(MapMgr::MapIsValid);
}

TEST_F(MapTest, SomeThoughtsComeOnceInAGameOrOnceInAVisit) {
  ConfigDataManager::Rows rows;
  for (const std::uint32_t id : {100, 101, 102}) {
    auto row = std::make_shared<MurmurConditionTable>();
    row->id = id;
    row->characterId = kGuest;
    row->triggerIn = std::to_string(id);
    row->triggerOut = std::to_string(id - 100);
    row->chapter = "9";
    rows.push_back(row);
  }
  ConfigDataManager::addConfigData(&MurmurConditionTable::description(), rows);
  auto chance = std::make_shared<MurmurRandomTable>();
  chance->condition = "1,5|" + std::to_string(static_cast<int>(EGameMap::酒馆));
  ConfigDataManager::addConfigData(&MurmurRandomTable::description(), {chance});
  PutRoom(EGameMap::酒馆);
  Begin();
  Recorder<std::shared_ptr<MurmurInfo>> thoughts("QV.RoleCharacter.PlayMurmur");
  const auto visit = [&] {
    Enter(EGameMap::酒馆);
    Add(kGuest, {});
    for (const int kind : {100, 100, 100, 101, 101, 102, 102})
      GameFacade::GetDialogueMgr()->HitMurmurCondition(static_cast<EMurmurOpenType>(kind));
    return std::exchange(thoughts.calls, {}).size();
  };
  EXPECT_EQ(visit(), 5u);
  EXPECT_EQ(visit(), 4u);
  EXPECT_TRUE(GameFacade::GetDialogueMgr()->HasMurmurRandom());  // some also come by chance, in their rooms
}

TEST_F(MapTest, AContinuedGameHasNoRoomUntilItsOwnIsMade) {
  PutRoom(EGameMap::城镇广场);
  MapMgr::nowMapId = EGameMap::酒馆;  // where the last game ended
  Begin();
  EXPECT_EQ(MapMgr::nowMapId, EGameMap::None) << "tasks would take it for theirs";
  QVConfig::isNewGame = false;  // the save has no room to return to
  Frame(180);
  EXPECT_EQ(MapMgr::nowMapId, EGameMap::城镇广场);
}

TEST_F(MapTest, WithoutItsFilesAGameEndsUnlessThereIsARoomToStayIn) {
  PutRoom(EGameMap::酒馆);
  Begin();
  Enter(EGameMap::酒馆);
  Maps().ChangeMap(EGameMap::城镇广场);
  EXPECT_TRUE(MapMgr::MapIsValid);
  EXPECT_FALSE(World::Get().quitting());
  Maps().DestroyMap(EGameMap::None);
  Maps().ChangeMap(EGameMap::城镇广场);
  EXPECT_TRUE(World::Get().quitting());
}

TEST_F(MapTest, WhoGoesOnMeetsItsEnemiesWithTheLifeHeHad) {
  PutRoom(EGameMap::酒馆);
  Begin();
  auto hero = std::make_shared<PlayerInfo>();
  hero->attr.HPBase = 100;
  state->saveData->playerData.infoDic[EPlayerId::瓦德] = hero;
  QVConfig::mapData->data[EGameMap::酒馆]->enemy.movePoints.resize(1);
  Recorder<MapEnemyConfig> enemies{"QV.EnemyService.InitEnemy"};
  hero->attr.HP = 5;
  Maps().ChangeMap(EGameMap::酒馆, true);
  Frame(2);
  EXPECT_EQ(hero->attr.HP, 5);
  ASSERT_EQ(enemies.calls.size(), 1u);
  EXPECT_EQ(enemies.calls[0].movePoints.size(), 1u);
}

TEST_F(MapTest, IsSavedOnlyWhenItIsComplete) {
  PutRoom(EGameMap::酒馆);
  Begin();
  Maps().ChangeMap(EGameMap::酒馆, false, [] {
    EXPECT_GT(SaveService::saveTimeCount, QVConfig::saveTime) << "it was saved before";
  });
  PlayerService::Instance()->Hero = NewObject("hero")->Add<Visitor>();
  PlayerService::Instance()->Hero->sequentState = ERoleState::闲置;
  SaveService::saveTimeCount = QVConfig::saveTime;
  MapMgr::MapIsValid = true;
  Frame(4);
  EXPECT_LT(SaveService::saveTimeCount, 1);
}

TEST_F(MapTest, BeginsWithoutAnybodysHelp) {
  PutRoom(EGameMap::酒馆);
  QVConfig::mapData->data.clear();  // and the map data is empty
  Begin();
  int loaded = 0;
  Maps().ChangeMap(EGameMap::酒馆, false, [&] {
    ++loaded;
    throw std::runtime_error("broken");
  });
  Maps().mapComponent->AddOnLoadedAction([&] { ++loaded; });
  EXPECT_TRUE(InputService::DisablePlayerInput());
  Frame(290);
  EXPECT_FALSE(MapMgr::MapIsValid);
  Frame(60);
  EXPECT_TRUE(MapMgr::MapIsValid);
  EXPECT_EQ(loaded, 1);
  EXPECT_FALSE(InputService::DisablePlayerInput());
  EXPECT_FLOAT_EQ(Maps().GetMapRangeX().low, -19.9f);
  EXPECT_FLOAT_EQ(Maps().GetMapRangeY().high, 9.9f);
}

TEST_F(MapTest, DoorsAskForTheirConditions) {
  using enum EFlowCondition;
  struct Case {
    const char* what;
    std::function<void(MapConfig&, MapDoor&)> set;
    std::vector<EFlowCondition> conditions;
  };
  const std::vector<Case> cases{
      {"a plain one", [](auto&, auto&) {}, {迪鲁可以离开, 允许门互动}},
      {"a town's does not care for monsters",
       [](MapConfig& map, auto&) { map.leavableWhenEnemyAllDead = true; },
       {迪鲁可以离开, 允许门互动}},
      {"behind monsters",
       [](MapConfig& map, auto&) {
         map.leavableWhenEnemyAllDead = true;
         map.mapType = EMapType::副本;
       },
       {迪鲁可以离开, 怪物全部死亡, 允许门互动}},
      {"with a key, at night, after missions",
       [](auto&, MapDoor& door) {
         door.needKey = true;
         door.itemId = 44;
         door.timePeriod = ETimePeriod::夜晚;
         door.missionCond = "7,x,,8";
       },
       {迪鲁可以离开, 允许门互动, 获得物品, 时间, 完成任务, 完成任务}},
  };
  PutRoom(EGameMap::酒馆, R"({"DoorCharacter": {"doorId": "酒馆门"}})");
  Begin();
  for (const Case& c : cases) {
    auto config = std::make_shared<MapConfig>(EGameMap::酒馆);
    for (const EDoorId id : {EDoorId::酒馆门, EDoorId::铁门}) {  // the second one is not in the room
      auto door = std::make_shared<MapDoor>();
      door->index = 5;
      door->mapId = EGameMap::酒馆;
      door->doorId = id;
      c.set(*config, *door);
      config->door.doorList.push_back(door);
    }
    QVConfig::mapData->data[EGameMap::酒馆] = config;
    Recorder<std::shared_ptr<Task>> tasks("QV.TrackMgr.AddTempFlow");
    Enter(EGameMap::酒馆);
    ASSERT_EQ(tasks.calls.size(), 1u) << c.what;
    const Task& way = *tasks.calls[0];
    EXPECT_EQ(way.tname, "酒馆-酒馆门场景传送");
    std::vector<EFlowCondition> asked;
    for (const TaskCondition& condition : way.conditionList) asked.push_back(condition.eCountOperation);
    EXPECT_EQ(asked, c.conditions) << c.what;
  }
}
