#include "data/enums/rooms.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "engine/physics/collider.h"
#include "screens/misc/ui_shooting_game.h"
#include "tests/world/rooms.h"

using namespace QV;

struct ShootingGameTest : RoomsTest {
  UIShootingGame* contest = nullptr;

  void SetUp() override {
    PutTemplate("Animation/UI/准镜/狙击准镜", R"({"GunTarget": {}})");
    PutContent("UIShootingGame");
    Put("UIMenu", R"({"UIBase": {"FormMode": "Fix", "asks": true}})");
    const auto target = [](const char* kind, const char* place) {
      return R"({"name": ")" + std::string(kind) + R"(", "children": [{"tag": "Enemy", "position": )" +
             place +
             R"(, "BaZi": {}, "PolygonCollider": {"trigger": true, "points": [[-1, -1], [1, -1], [0, 1]]}}]})";
    };
    PutRoom(EGameMap::射击场地, target("蓝靶子", "[-5, 0]") + "," + target("红靶子", "[5, 0]"));
    Begin();
    Maps().ChangeMap(EGameMap::射击场地);
    Frame(2);
    contest = UIService::Instance()->Open<UIShootingGame>(UIName::UIShootingGame);
  }
  int ShotAt(float x, bool precise) {
    const int before = contest->scoreVad;
    contest->zhunXing->SetPosition({x, 0, QVConfig::mapZ});
    contest->Shoot(0, precise);
    return contest->scoreVad - before;
  }
};

TEST_F(ShootingGameTest, OnlyPreciseShotsFellTheDearerTargets) {
  ASSERT_TRUE(contest);
  ASSERT_EQ(contest->baZi.size(), 2u);
  EXPECT_EQ(ShotAt(0, true), 0);
  EXPECT_EQ(ShotAt(5, false), 0);
  EXPECT_EQ(ShotAt(5, true), 3);
  EXPECT_EQ(ShotAt(5, true), 0);  // this target is already down
  EXPECT_EQ(ShotAt(-5, true), 1);
  contest->AIShoot();  // no target is left for her
  EXPECT_EQ(contest->scoreVanessa, 0);
  Frame(9 * 60);
  EXPECT_EQ(ShotAt(-5, false), 1);
}

TEST_F(ShootingGameTest, TheRulesAreReadBeforeItBegins) {
  const auto begins = [this] {
    for (const bool down : {true, false}) Send({.name = "F", .down = down});
    return contest->startGame;
  };
  UIBase* lesson = UIService::Instance()->OpenUI(UIName::UIMenu);
  Frame(60);
  lesson->Close(nullptr);
  EXPECT_FALSE(begins());
  Frame(30);
  EXPECT_TRUE(begins());
}

TEST_F(ShootingGameTest, OnlyFingersThatWerePutDownOnTheTargetsAim) {
  QVConfig::setupConfig->mobileMode = true;
  const auto aims = [this](Vec2 from, Vec2 to) {
    contest->zhunXing->SetPosition({});
    for (const auto& [kind, place] :
         {std::pair(InputEvent::Kind::TouchDown, from), {InputEvent::Kind::TouchMove, to}})
      Send({.kind = kind, .position = place});
    const bool aimed = contest->zhunXing->position() != Vec3{};
    Send({.kind = InputEvent::Kind::TouchUp, .position = to});
    return aimed;
  };
  const Vec2 rules{640, 190}, targets{600, 700};
  EXPECT_TRUE(aims(targets, targets));
  EXPECT_FALSE(aims(rules, targets));
}

TEST_F(ShootingGameTest, ATieIsNoVictoryAndTheFirstResultStays) {
  for (const bool lead : {false, true}) {
    contest->scoreVad = contest->scoreVanessa + lead;
    contest->gameOver = true;
    Frame(3);
    EXPECT_FALSE(*state->saveData->miniGameResult.find(EMiniGameType::狙击));
    contest = UIService::Instance()->Open<UIShootingGame>(UIName::UIShootingGame);
  }
}
