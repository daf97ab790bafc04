#include "screens/ingame/ui_game.h"

#include "actors/role_character.h"
#include "app/audio/audio_system.h"
#include "data/characters/buffs.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/players.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/save/save_data.h"
#include "framework/event_types.h"
#include "player/bag/bag_mgr.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "screens/ingame/ui_game_info.h"
#include "screens/ingame/ui_game_item.h"
#include "screens/ingame/ui_game_role.h"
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
    PutContent("BuffItem");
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
  auto mission = std::make_shared<Mission>(id / 1000);
  mission->id = id;
  return mission;
}

}  // namespace

TEST_F(UIGameTest, TipsComeOneAfterTheOtherAndTheOldestMakeRoom) {
  info->ShowTextTips({"1", "2", "3", "4", "5"});
  game.SendNotification(QVEventType::CV_TIPTEXT_SHOW, "6");
  EXPECT_EQ(Tips(), "1");
  Frame(20);
  EXPECT_EQ(Tips(), "12");
  Frame(80);
  EXPECT_EQ(Tips(), "123456");
  info->ShowTextTips({"7"});
  Frame(20);
  EXPECT_EQ(Tips(), "234567");
  Frame(200);
  EXPECT_EQ(Tips(), "");

  auto gold = ItemData::Create(0, 3, EItemType::金币);
  game.SendNotification(QVEventType::CV_TIPITEM_REMOVE, UIGameInfo::Items{gold});
  EXPECT_EQ(Tips(), "消耗：金币×3");
}

TEST_F(UIGameTest, NewsStayTwoSecondsEach) {
  const auto tell = [&](const std::string& text) {
    game.SendNotification(QVEventType::CV_GAME_INFOCENTER, TextInfo{text});
  };
  tell("one");
  Frame(90);
  tell("two");  // while the first line is still shown
  Frame(115);
  EXPECT_TRUE(LineShows());
  EXPECT_EQ(info->infoCenter->color.a, 1);
  Frame(20);
  EXPECT_LT(info->infoCenter->color.a, 1);
  tell("three");  // while the second line fades: fades with it
  Frame(20);
  EXPECT_FALSE(LineShows());
  tell("four");
  Frame(150);
  EXPECT_TRUE(LineShows());
  Frame(40);
  EXPECT_FALSE(LineShows());
}

TEST_F(UIGameTest, MissionsReplaceOneAnotherUntilTheirGroupIsFinished) {
  MissionData& data = *SceneProxy::Get()->missionData;
  for (const auto type : {EMissionType::主线, EMissionType::支线}) {
    data.group.push_back(std::make_shared<MissionGroupConfig>(static_cast<int>(data.group.size()) + 1));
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
}

TEST_F(UIGameTest, WhatIsHiddenForTwoReasonsWaitsForBoth) {
  const auto shown = [this] { return info->missionParent->localScale().x == 1; };
  game.SendNotification(QVEventType::UI_MISSION_DISPLAY, false, "瞄准");
  game.SendNotification(QVEventType::UI_GAME_INFO_DISPLAY, false);
  game.SendNotification(QVEventType::UI_MISSION_DISPLAY, true, "瞄准");
  EXPECT_FALSE(shown());
  game.SendNotification(QVEventType::UI_GAME_INFO_DISPLAY, true);
  EXPECT_TRUE(shown());
}

TEST_F(UIGameTest, ARoomThatBeginsBehindATalkShowsNoTouchControls) {
  for (const bool talks : {true, false}) {
    screen->hideInfoUI = talks;  // as a talk does
    game.SendNotification(QVEventType::CV_TOUCH_REFRESH_TYPE);
    EXPECT_EQ(QVConfig::touchControlsFlag, !talks);
  }
}

// A hero without behaviour.
struct StillHero : Hero {
  RECORD(StillHero)
  int GetMaxHp() const override { return 100; }
};
REGISTER(StillHero)

struct UIGameHeroTest : UIGameTest {
  Hero* hero = nullptr;
  UIGameRole* role = nullptr;
  UIGameItem* items = nullptr;

  void SetUp() override {
    UIGameTest::SetUp();
    NewObject("Scene")->Add<GameFacade>();
    SceneProxy::Get()->saveData = std::make_shared<SaveData>();
    Object* object = NewObject("Hero");
    object->SetActive(false);
    hero = object->Add<StillHero>();
    hero->playerId = EPlayerId::瓦德;
    hero->info = std::make_shared<PlayerInfo>();
    hero->info->attr.HP = 100;
    PlayerService::Instance()->Hero = hero;
    auto* ui = dynamic_cast<UIGame*>(UIService::Instance()->GetUIBaseByName(UIName::UIGame));
    role = ui->uiRole.get(), items = ui->uiItem.get();
    ui->DisplayBattle(true);
  }
  void Hurt(int left) {
    hero->info->attr.HP = left;
    game.SendNotification(QVEventType::CV_HERO_HP);
  }
  std::string Middle() const {
    std::string name;
    for (const Object* slot : items->object().children())
      if (slot->localScale().x == 1 && slot->name != "focus" && slot->active()) name = slot->name;
    return name;
  }
};

TEST_F(UIGameHeroTest, TheShadowOfHisLifeFollowsSlowly) {
  const Slider &bar = *role->roleHP[1], &shadow = *role->roleHPShadow[1];
  Hurt(60);
  Frame(10);
  EXPECT_FLOAT_EQ(bar.value(), 0.6f);
  EXPECT_GT(shadow.value(), 0.9f);
  Frame(60);
  EXPECT_FLOAT_EQ(shadow.value(), 0.6f);
  Hurt(100);
  Frame(10);
  Hurt(50);  // the shadow bar is still moving up
  EXPECT_FLOAT_EQ(shadow.value(), 0.5f);
}

TEST_F(UIGameHeroTest, BuffsCountDownAndGoWithTheirCharacter) {
  BuffTable row;
  row.id = 12, row.time = 3;
  const auto buff = BuffInfo::Create(row), other = BuffInfo::Create(row);
  buff->goName = "a", other->goName = "b";
  auto& book = hero->info->buffDic[row.id];
  book["a"] = buff, book["b"] = other;
  role->CreateBuff(buff, 1);
  role->CreateBuff(other, 1);
  role->CreateBuff(other, 1001);  // not of a hero: no icon
  const Object& icons = role->buffHero->object();
  ASSERT_EQ(icons.children().size(), 2u);
  buff->leftTime = 1.2f;
  Frame();
  EXPECT_EQ(icons.Child("a/Label")->Get<Label>()->text, "2");
  role->RemoveBuff("a", 1);
  EXPECT_EQ(icons.children().size(), 1u);
  book.erase("b");  // its icon disappears without RemoveBuff
  Frame();
  EXPECT_TRUE(icons.children().empty());
}

TEST_F(UIGameHeroTest, TheItemBarTurnsRoundAndRound) {
  items->RefreshItems();
  items->UseItemOfIndex();  // there are no items
  Frame(20);
  EXPECT_EQ(Middle(), "0");
  for (const std::uint32_t id : {40u, 20u, 15u, 14u}) {
    SceneProxy::Get()->saveData->bagData.AddItem(*ItemData::Create(id, 1, EItemType::消耗));
    hero->info->pocket.idList.push_back(id);
  }
  items->RefreshItems();
  Frame(20);
  EXPECT_EQ(Middle(), "40");
  items->MonitorItem(-1);
  items->RefreshItems();  // while the bar turns
  Frame(20);
  EXPECT_EQ(Middle(), "14");
  items->UseItemOfIndex();  // the last one of this item: its icon disappears
  Frame(20);
  EXPECT_EQ(Middle(), "15");
  items->MonitorItem(1);
  Frame(20);
  EXPECT_EQ(Middle(), "40");
  hero->info->pocket.idList.clear();
  items->RefreshItems();
  Frame(20);
  EXPECT_EQ(Middle(), "0");
}

TEST_F(UIGameTest, ShadesShrinkAsThingsCoolDown) {
  game.SendNotification(QVEventType::CV_HERO_CD_DODGE, 2.0f);
  EXPECT_EQ(screen->dodgeMask->fill, 1);
  Frame(60);
  EXPECT_NEAR(screen->dodgeMask->fill, 0.5f, 0.05f);
  game.SendNotification(QVEventType::CV_HERO_CD_DODGE, 0.0f);  // ready at once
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
  screen->InitRefitJuJiInfo(1, 3);  // a smaller magazine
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
  tell(true, 2);  // in the same frame: the fade continues, but faster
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
  StoppedTime::Enter(StoppedTime::Phase::Stands);
  players.stoppedTime.Begin();
  Frame(3);
  EXPECT_TRUE(StoppedTime::IsChangingPlaces());
  Frame(60);
  EXPECT_FALSE(StoppedTime::IsOn());
  EXPECT_FALSE(StoppedTime::IsChangingPlaces());
  EXPECT_EQ(save->playerData.keCount, -0.5f);

  players.StopTime(true, true);  // by the story: costs nothing, and does not end by itself
  Frame(60);
  EXPECT_TRUE(StoppedTime::IsOn());
  UIService::Instance()->CloseUI(UIName::UIGame);
  EXPECT_FALSE(StoppedTime::IsOn());
}
