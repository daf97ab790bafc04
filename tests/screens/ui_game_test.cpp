#include "screens/ingame/ui_game.h"

#include "framework/event_types.h"
#include "screens/ingame/ui_game_info.h"
#include "story/world/scene_proxy.h"
#include "tests/ui/screen/screens.h"
#include "ui/tips/tip_records.h"

using namespace QV;

namespace {

struct UIGameTest : ScreensTest {
  UIGameInfo* info = nullptr;

  void SetUp() override {
    PutContent("UIGame");
    Start();
    game.RegisterProxy(std::make_unique<SceneProxy>());
    info = UIService::Instance()->Open<UIGame>(UIName::UIGame)->uiInfo.get();
  }
  std::string Tips() const {
    std::string tips;
    for (const Object* tip : info->ItemTipGrid->Cells()) tips += tip->Child("ItemLabel")->Get<Label>()->text;
    return tips;
  }
  bool LineShows() const { return info->infoCenter->object().active(); }
};

std::shared_ptr<Mission> MakeMission(int id) {
  auto mission = Mission::Create(id / 1000);
  mission->id = id;
  return mission;
}

}  // namespace

TEST_F(UIGameTest, TipsComeOneAfterTheOtherAndTheOldestMakeRoom) {
  info->ShowTextTips({"1", "2", "3"});
  game.SendNotification(QVEventType::CV_TIPTEXT_SHOW, "4");
  EXPECT_EQ(Tips(), "1");
  Frame(20);
  EXPECT_EQ(Tips(), "12");
  Frame(40);
  EXPECT_EQ(Tips(), "1234");
  info->ShowTextTips({"5"});
  Frame(20);
  EXPECT_EQ(Tips(), "2345");
  Frame(200);
  EXPECT_EQ(Tips(), "");

  auto gold = ItemData::Create(0, 3, EItemType::金币);
  game.SendNotification(QVEventType::CV_TIPITEM_REMOVE, UIGameInfo::Items{gold});
  EXPECT_EQ(Tips(), "消耗：金币X3");
}

TEST_F(UIGameTest, NewsStayTwoSecondsEach) {
  const auto tell = [&](const std::string& text) {
    game.SendNotification(QVEventType::CV_GAME_INFOCENTER, TextInfo{text});
  };
  tell("one");
  Frame(90);
  tell("two");  // while the first one stays
  Frame(115);
  EXPECT_TRUE(LineShows());
  EXPECT_EQ(info->infoCenter->color.a, 1);
  Frame(20);
  EXPECT_LT(info->infoCenter->color.a, 1);
  tell("three");  // while the second one goes
  Frame(60);
  EXPECT_EQ(info->infoCenter->color.a, 1);
  info->HideInfoCenter();
  tell("four");
  Frame(150);
  EXPECT_TRUE(LineShows());
  Frame(40);
  EXPECT_FALSE(LineShows());
}

TEST_F(UIGameTest, MissionsReplaceOneAnotherUntilTheirGroupIsFinished) {
  MissionData& data = *SceneProxy::Get()->missionData;
  for (const auto type : {EMissionType::主线, EMissionType::支线}) {
    data.group.push_back(MissionGroupConfig::Create(static_cast<int>(data.group.size()) + 1));
    data.group.back()->missionType = type;
  }
  const auto* main = info->missionParent->Child("主线");
  info->ShowMission(nullptr, {});
  info->ShowMission(MakeMission(9001), {});  // of no group
  info->ShowMission(MakeMission(1001), {});
  info->ShowMission(MakeMission(1001), {});
  info->ShowMission(MakeMission(2001), {});
  EXPECT_EQ(main->children().size(), 1u);
  info->ShowMission(MakeMission(1002), {});  // of the same name
  EXPECT_EQ(main->children().size(), 2u);
  Frame(40);
  ASSERT_EQ(main->children().size(), 1u);
  EXPECT_EQ(main->children()[0]->name, "1002");
  EXPECT_EQ(main->children()[0]->localPosition().x, 0);
  info->ShowMission(MakeMission(1002), {data.group[0]});
  EXPECT_TRUE(main->children().empty());
  EXPECT_TRUE(info->lastMissionBranch);

  game.SendNotification(QVEventType::UI_GAME_INFO_DISPLAY, false);
  EXPECT_EQ(info->missionParent->localScale().x, 0);
}
