#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "framework/event_types.h"
#include "screens/journal/ui_log.h"
#include "story/flow/track_mgr.h"
#include "story/missions/track_mission.h"
#include "tests/world/rooms.h"

using namespace QV;

namespace {

struct JournalTest : RoomsTest {
  int refreshed = 0;
  struct Listener : Mediator {
    int& count;
    explicit Listener(int& count) : Mediator("test"), count(count) {}
    std::vector<std::string> ListNotificationInterests() const override {
      return {QVEventType::CV_MISSION_REFRESH};
    }
    void HandleNotification(const Notification&) override { ++count; }
  };

  void SetUp() override {
    for (const char* name : {"UILog", "JournalRow", "ScrollBar", "TabButton", "UIFrame"}) PutContent(name);
    Begin();
    Frame();  // the story begins, without any missions
    state->missionData = std::make_shared<MissionData>();
    const std::pair<EMissionType, bool> groups[] = {{EMissionType::主线, true},
                                                    {EMissionType::主线, true},
                                                    {EMissionType::支线, false},
                                                    {EMissionType::支线, true}};
    int id = 0;
    for (const auto& [type, listed] : groups) {
      auto group = std::make_shared<MissionGroupConfig>(++id);
      group->name = "G" + std::to_string(id);
      group->missionType = type;
      state->missionData->group.push_back(group);
      Missions().groupMissionDic[id] = std::make_shared<Mission>(id);
      if (listed) Saved().showableGroup.insert(id);
    }
    auto done = std::make_shared<MissionGroupConfig>(9);
    done->missionType = EMissionType::支线;
    state->missionData->group.push_back(done);
    Missions().finishedGroup.push_back(done);
    Saved().showableGroup.insert(done->id);
    game.RegisterMediator(std::make_shared<Listener>(refreshed));
  }
  MissionInfo& Saved() { return state->saveData->missionInfo; }
  static TrackMission& Missions() { return *GameFacade::GetTrackMgr()->trackMission; }
};

}  // namespace

TEST_F(JournalTest, ListsWhatIsKnownAndPinsUnfinishedBranches) {
  Saved().AddLog(4, "line");
  auto* journal = UIService::Instance()->Open<UILog>(UIName::UILog);
  ASSERT_TRUE(journal);
  Frame(2);
  UIMissionInfo& page = journal->uiMission;
  std::string rows;
  for (const Object* row : page.optionParent->children()) rows += row->name + " ";
  EXPECT_EQ(rows, "主线 1 2 支线 4 已完成 9 ");
  EXPECT_EQ(page.focusGroupId, 1);

  const auto press = [&](int row) {
    journal->SwitchToUIInteractive(0, row);
    page.OnYDown();
    Frame(30);
    return Saved().groupIdTagged;
  };
  EXPECT_EQ(press(0), 0);  // the main story is always shown
  EXPECT_EQ(press(3), 0);  // this group is finished
  EXPECT_EQ(refreshed, 0);
  EXPECT_EQ(press(2), 4);
  EXPECT_EQ(refreshed, 1);
  EXPECT_EQ(Missions().nowBranchMission, *Missions().groupMissionDic.find(4));
  EXPECT_TRUE((*page.allGroupDic.find(4))->Find("tag")->activeSelf());
  EXPECT_EQ(page.logParent->children().size(), 1u);
  EXPECT_EQ(press(2), 0);
  EXPECT_EQ(refreshed, 1);
}
