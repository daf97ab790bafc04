#include "screens/ingame/ui_game.h"

#include "app/audio/audio_system.h"
#include "data/config/qv_config.h"
#include "data/save/save_data.h"
#include "framework/event_types.h"
#include "player/player_service.h"
#include "screens/ingame/ui_game_info.h"
#include "story/world/scene_proxy.h"
#include "tests/ui/screen/screens.h"
#include "ui/tips/tip_records.h"

using namespace QV;

namespace {

struct UIGameTest : ScreensTest {
  UIGame* screen = nullptr;
  UIGameInfo* info = nullptr;

  void SetUp() override {
    for (const char* part : {"", "Role", "Item", "StopTime", "Skill", "Touch"})
      PutContent(std::string("UIGame") + part);
    Start();
    game.RegisterProxy(std::make_unique<SceneProxy>());
    screen = UIService::Instance()->Open<UIGame>(UIName::UIGame);
    info = screen->uiInfo.get();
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

TEST_F(UIGameTest, ShadesShrinkAsThingsCoolDown) {
  game.SendNotification(QVEventType::CV_HERO_CD_DODGE, 2.0f);
  EXPECT_EQ(screen->dodgeMask->fill, 1);
  Frame(60);
  EXPECT_NEAR(screen->dodgeMask->fill, 0.5f, 0.05f);
  game.SendNotification(QVEventType::CV_HERO_CD_DODGE, 0.0f);  // ready at once, whatever ran before
  Frame();
  EXPECT_EQ(screen->dodgeMask->fill, 0);
}

TEST_F(UIGameTest, TheMagazineShowsWhatIsLeftOfIt) {
  const auto loaded = [this] {
    std::string bullets;
    for (const Object* bullet : screen->bulletGrid->Cells())
      bullets += bullet->Child("shade")->Get<SpriteWidget>()->fill == 0 ? 'o' : '.';
    return bullets;
  };
  screen->InitRefitJuJiInfo(12, 20);
  EXPECT_EQ(loaded(), "oooooooooooo........");
  EXPECT_EQ(screen->bulletGrid->maxPerLine, 12);
  screen->InitRefitJuJiInfo(1, 3);  // a smaller one
  EXPECT_EQ(loaded(), "o..");
}

TEST_F(UIGameTest, EdgesPulseUntilTheyAreHidden) {
  const Widget& edge = *screen->maskTexture[0];
  const auto tell = [&](bool show, float speed) {
    game.SendNotification(QVEventType::CV_UIMASK, Value::List{show, 0, speed});
  };
  tell(true, 1);
  EXPECT_EQ(edge.color.a, 0);
  Frame(30);
  EXPECT_NEAR(edge.color.a, 1, 0.1f);
  tell(false, 0);
  tell(true, 2);  // in the same frame: it goes on, faster
  Frame(15);
  EXPECT_LT(edge.color.a, 0.2f);
  tell(false, 0);
  Frame(2);
  EXPECT_TRUE(screen->maskInfoDic.empty());
  EXPECT_FALSE(edge.object().active());
}

TEST_F(UIGameTest, TimeStandsUntilTheKeIsUsedUpOrTheScreenCloses) {
  AudioSystem audio;
  auto& save = SceneProxy::Get()->saveData;
  save = std::make_shared<SaveData>();
  save->playerData.keCount = 2.5f;
  PlayerService& players = *PlayerService::Instance();
  QVConfig::stopTimeSign = true;
  players.stoppedTime.Begin();
  Frame(3);
  EXPECT_TRUE(QVConfig::cameraTimeStopLock);
  Frame(60);
  EXPECT_FALSE(QVConfig::stopTimeSign);
  EXPECT_FALSE(QVConfig::cameraTimeStopLock);
  EXPECT_EQ(save->playerData.keCount, -0.5f);

  players.StopTime(true, true);  // by a story: it uses nothing, and does not end by itself
  Frame(60);
  EXPECT_TRUE(QVConfig::stopTimeSign);
  UIService::Instance()->CloseUI(UIName::UIGame);
  EXPECT_FALSE(QVConfig::stopTimeSign);
}
