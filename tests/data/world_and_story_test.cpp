/*
 * Checks that world and story records survive being written, read and copied, and that their
 * lookups, new ids and copies behave. Records come from three places: filled through their type
 * description, parsed from JSON in the test, or loaded from the content folder. JSON is first
 * turned into a record file and then read by the same ReadRecord that handles written bytes.
 * Several expectations are values from the content files, so editing that data can change them.
 */
#include "data/enums/characters.h"
#include "data/enums/maps.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "data/lookup.h"
#include "data/record.h"
#include "data/save/save_data.h"
#include "data/story/event_data.h"
#include "data/story/mission_data.h"
#include "data/story/mission_info.h"
#include "data/world/map_cell.h"
#include "data/world/second_map_data.h"
#include "engine/assets/assets.h"
#include "pack/records.h"
#include "tests/data/fill.h"

#include <nlohmann/json.hpp>

using namespace QV;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// Compares bytes instead of members, so T needs no equality operator. The filler reaches members
// through T::description(), so a member that is not described there is not covered.
template <class T>
static void ExpectKept() {
  SCOPED_TRACE(engine::typeName<T>());
  auto record = std::make_shared<T>();
  test::Filler().Fill(T::description(), record.get());
  const std::string bytes = data::WriteRecord(record);
  // Guards against an empty success: two nearly blank records would also have equal bytes.
  EXPECT_GT(bytes.size(), 150u);
  EXPECT_EQ(data::WriteRecord(data::ReadRecord<std::shared_ptr<T>>(bytes, "file")), bytes);
  EXPECT_EQ(data::WriteRecord(data::CopyRecord(record)), bytes);
}

TEST(WorldAndStory, FilesKeepEveryMember) {
  ExpectKept<MapData>();
  ExpectKept<MapCell>();
  ExpectKept<SecondMapData>();
  ExpectKept<SecondMapInfo>();
  ExpectKept<NpcData>();
  ExpectKept<NpcInfo>();
  ExpectKept<FlowData>();
  ExpectKept<MissionData>();
  ExpectKept<MissionInfo>();
  ExpectKept<SceneOperation>();
  ExpectKept<CharacterOperation>();
  ExpectKept<CameraOperation>();
  ExpectKept<DialogOperation>();
  ExpectKept<AudioOperation>();
  ExpectKept<UIOperation>();
  ExpectKept<SystemOperation>();
}

TEST(WorldAndStory, HiddenFieldsOfABaseClassNameIt) {
  const std::shared_ptr<Task> task = std::make_shared<NormalTask>();
  std::string bytes = data::WriteRecord(task);
  // The first byte is the length of the name: 0x1c is 28 for the full form and 0x17 is 23 for the
  // plain one. A name that began with a hex digit would be swallowed by the escape.
  const std::string full = "\x1cTask+<IsHide>k__BackingField", plain = "\x17<IsHide>k__BackingField";
  ASSERT_THAT(bytes, HasSubstr(full));
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(data::ReadRecord<std::shared_ptr<Task>>(bytes, "task")->IsHide);
    // The length byte is replaced together with the name, so the bytes after it still line up for
    // the second pass.
    if (i == 0) bytes.replace(bytes.find(full), full.size(), plain);  // as earlier versions wrote it
  }
}

TEST(WorldAndStory, SourcesSayOnlyWhatDiffers) {
  // The JSON gives neither eventType nor alpha. The class name has to settle the first and the
  // default the second, while "wait" and "selected" end up as flags that Has() reads.
  const auto script = data::ReadRecord<std::shared_ptr<EventData>>(
      pack::MakeRecordFile("x.gmov", engine::Json::parse(R"({"class": "QV.EventData", "events": [
          {"class": "CameraOperation", "wait": true, "MovePosition": [1, 0]}, {"class": "SceneOperation", "selected": true}]})")),
      "x");
  ASSERT_EQ(script->events.size(), 2u);
  // A cast to a reference throws if the entry was read as another class, so a wrong type cannot
  // pass unnoticed.
  const auto& camera = dynamic_cast<CameraOperation&>(*script->events[0]);
  EXPECT_EQ(camera.eventType, MyEventType::相机);
  EXPECT_EQ(camera.alpha, 1);
  EXPECT_TRUE(camera.Has(BaseEvent::Wait) && !camera.Has(BaseEvent::Selected));
  EXPECT_EQ(script->events[1]->eventType, MyEventType::场景);
  EXPECT_TRUE(script->events[1]->Has(BaseEvent::Selected));
}

// The path is relative, so the tests must run from the directory that holds "content". The last
// two arguments of parse keep exceptions on and allow comments in the JSON. An empty string makes
// it throw.
template <class T>
static std::shared_ptr<T> Content(const std::string& name) {
  std::string json;
  engine::ReadFile("content/Data/" + name + ".json", json);
  return data::ReadRecord<std::shared_ptr<T>>(
      pack::MakeRecordFile(name, engine::Json::parse(json, nullptr, true, true)), name);
}

TEST(WorldAndStory, IslandsStayOneGraph) {
  // The checks run on a copy, so they also prove that copying keeps shared and circular pointers.
  // The comparisons below are of identity, not of equal contents.
  const auto islands = data::CopyRecord(Content<SecondMapData>("Map/secondmap.gmap"));
  const auto coral = islands->GetConfig(ESecondMapType::陆珊瑚);
  const auto first = coral->GetStartNode(), second = coral->GetMapNode(2);
  ASSERT_TRUE(first && second);
  EXPECT_EQ(first->next.back(), second);
  // One line object is held by both of its ends: as the last line of the first node and the first
  // line of the second.
  EXPECT_EQ(first->lines.back(), second->lines[0]);
  EXPECT_EQ(first->lines.back()->selfNode, first);
  EXPECT_EQ(first->lines.back()->lineToNode, second);
  EXPECT_EQ(second->masks[0]->Father, second);
  EXPECT_EQ(coral->GetNodeOfMap(EGameMap::陆珊瑚关卡1), second);
  EXPECT_FALSE(coral->GetNodeOfMap(EGameMap::酒馆));

  coral->SetStartNode(*second);
  EXPECT_EQ(coral->GetStartNode(), second);
  SecondMapInfo info;
  // True means the node is still locked. UnlockNode returns true only when it changed something,
  // so the second call gives false.
  EXPECT_TRUE(info.CheckNodeLock(2));
  EXPECT_TRUE(info.UnlockNode(2));
  EXPECT_FALSE(info.UnlockNode(2));
  EXPECT_FALSE(info.CheckNodeLock(2));
}

// Each door leads back to where it came from, except that some rooms have another way back to the town.
TEST(WorldAndStory, DoorsLeadThereAndBack) {
  const auto maps = Content<MapData>("Map/map.gdata");
  for (const auto& [id, map] : maps->data)
    for (const auto& door : map->door.doorList) {
      // Each door repeats the key of the map it is stored under, and the two must agree.
      EXPECT_EQ(door->mapId, id);
      EXPECT_EQ(maps->GetDoor(door->index), door);
      if (door->doorId == EDoorId::电梯 || door->isSecondMapExit) continue;  // these lead to several rooms
      if (door->nextDoorIndex == 0) continue;                                // nobody leaves through it
      const auto other = maps->GetDoor(door->nextDoorIndex);
      ASSERT_TRUE(other) << door->GetName();
      const auto inTown = [](const MapDoor& one) {
        return one.mapId == EGameMap::城镇广场 || one.mapId == EGameMap::码头;
      };
      // The way back is checked only if neither the other door nor the door it leads to is in the
      // town. For the remaining pairs, A leading to B means that B leads to A.
      if (!inTown(*other) && !inTown(*maps->GetDoor(other->nextDoorIndex))) {
        EXPECT_EQ(other->nextDoorIndex, door->index) << door->GetName();
      }
    }
  EXPECT_EQ(maps->GetDoor(1)->GetName(), "酒馆-酒馆门");
  EXPECT_FALSE(maps->GetDoor(99));
  // An empty MapData starts at 1, so index 0 stays free to mean that a door leads nowhere.
  EXPECT_EQ(maps->GetNewDoorIndex(), 12);
  EXPECT_EQ(MapData().GetNewDoorIndex(), 1);
  EXPECT_EQ(maps->GetMiniResource(EGameMap::关卡1_2)->doorId, "1-2");
  EXPECT_FALSE(maps->GetMiniResource(EGameMap::酒馆));
  EXPECT_TRUE(maps->data[EGameMap::关卡1_1]->GetResource(3202));
}

TEST(WorldAndStory, NewIdsAreTheLowestFree) {
  FlowData flows;
  const auto add = [&](int id) { flows.flow.push_back(std::make_shared<FlowConfig>(id)); };
  add(2002);
  // Group 2 starts at 2001. With only 2002 taken, the gap below it is used.
  EXPECT_EQ(flows.GetNewId(2), 2001);
  add(2001);
  flows.task[2001] = std::make_shared<TaskConfig>(2001);
  for (int i = 0; i < 2; ++i) {
    auto task = std::make_shared<NormalTask>();
    // The id must be asked for before the task is added, and the task added before the next id is
    // asked for. That gives 20010000 and then 20010001, the flow id times 10000 plus a running
    // number.
    task->tid = flows.task[2001]->GetNewId();
    flows.task[2001]->tasks.push_back(task);
  }
  // 2001 and 2002 are taken, so the copy becomes 2003 and its tasks are renumbered to 20030000 and
  // 20030001. The originals keep their ids, which shows that the tasks were not shared.
  flows.CopyFlow(2001, 2);
  EXPECT_EQ(flows.GetFlowName(2003), "新流程(复制)");
  const auto ids = [&](int flow) {
    return data::Texts(flows.GetTaskConfig(flow)->tasks, [](const Task& t) { return std::to_string(t.tid); });
  };
  EXPECT_THAT(ids(2003), ElementsAre("20030000", "20030001"));
  EXPECT_THAT(ids(2001), ElementsAre("20010000", "20010001"));
  EXPECT_THAT(flows.GetFlowNameArr(),
              ElementsAre("【None】新流程", "【None】新流程", "【None】新流程(复制)"));
  // A negative result sorts the copied task before the original, although its id is higher.
  EXPECT_LT(flows.GetTaskConfig(2003)->tasks[0]->CompareTo(*flows.GetTaskConfig(2001)->tasks[0]), 0);

  MissionData missions;
  EXPECT_EQ(missions.CreateGroupConfig(0), 1);
  missions.mission[1] = std::make_shared<MissionConfig>(1);
  missions.mission[1]->missionList.push_back(std::make_shared<Mission>(1));
  missions.mission[1]->missionList[0]->id = 1003;
  // Group 1 copied to 7 becomes 7001, and mission 1003 becomes 7001003: the new group id times
  // 1000 plus the old last digits.
  missions.CopyGroup(1, 7);
  EXPECT_TRUE(missions.GetMission(7001, 7001003));
  EXPECT_FALSE(missions.GetMission(8, 1));
  MissionData all;
  all.Concat(missions);
  EXPECT_EQ(all.GetGroupIndex(7001), 1);
  // Concat shares the missions: both sides return the same object.
  EXPECT_EQ(all.GetMission(1, 1003), missions.GetMission(1, 1003));

  MissionInfo info;
  // An empty text is not logged, so the entry is not even created.
  info.AddLog(1, "");
  EXPECT_FALSE(info.GetLog(1));
  info.AddLog(1, "出发");
  info.ReplaceLog(1, "出发", "到达");
  EXPECT_THAT(*info.GetLog(1), ElementsAre("到达"));
}

TEST(WorldAndStory, EntriesOfScripts) {
  const auto camera = std::make_shared<CameraOperation>();
  EXPECT_EQ(camera->eCameraOperation, ECameraOperation::移动到位置);
  const auto move = std::make_shared<CharacterOperation>();
  // The flag is set on the camera after this call and still shows up in move, so both hold the
  // same bools. Other members, such as playSpeed, keep their own defaults.
  move->TakeFrom(*camera);
  (*camera->bools)[BaseEvent::Wait] = true;
  EXPECT_TRUE(move->Has(BaseEvent::Wait));
  EXPECT_FALSE(move->Has(BaseEvent::Selected));
  EXPECT_EQ(move->playSpeed, 1);

  auto script = std::make_shared<EventData>();
  auto text = std::make_shared<DialogOperation>();
  EXPECT_EQ(text->textColor.color, engine::Color());
  text->textColor.color = {1, 0.5f, 0, 1};
  // Here Init writes the string from the colour, and 0.5 becomes hex 80. After a copy it works the
  // other way round.
  text->textColor.Init();
  EXPECT_EQ(text->textColor.colorStr, "#FF8000");
  EXPECT_EQ(text->SetRunTime(0), "语音时长0秒，总时长2秒");
  script->events = {camera, move, text};
  script = data::CopyRecord(script);
  const auto copy = std::dynamic_pointer_cast<DialogOperation>(script->events[2]);
  ASSERT_TRUE(copy);
  // Only the string is kept in a record. The colour is all zero after reading until Init restores
  // it from the string.
  EXPECT_EQ(copy->textColor.color, (engine::Color{0, 0, 0, 0}));
  copy->textColor.Init();
  EXPECT_EQ(copy->textColor.color.r, 1);
  // The order of the keys is part of the format: "Delay" comes after "type", which a sorted object
  // would turn round.
  EXPECT_THAT(copy->SaveString(), StartsWith(R"({"bools":[false,false,false],"type":4,"Delay":0.0,)"));
  EXPECT_THAT(copy->SaveString(), HasSubstr(R"("textShowInterval":0.1,"textColor":{"colorStr":"#FF8000"})"));
}
