#include "fx/flip_service.h"

#include "engine/ui/bars.h"
#include "framework/timer_service.h"
#include "tests/ui/screen/screens.h"

using namespace QV;

struct FlipServiceTest : ScreensTest {
  FlipService& flip = *FlipService::Instance();
  int covered = 0;

  FlipServiceTest() {
    Put("UIProgress", R"({"children": [{"name": "Scroll", "Slider": {}}]})");
    Start();
    flip.Init();
    TimerService::Instance()->GamePause(true);  // fades also work in a paused game
  }
  static ColorFade& Cover() { return *UIService::Instance()->UiRoot()->FirstInChildren<ColorFade>(); }
  static Color Seen() { return Cover().Overlay()->Get<Widget>()->color; }
  static bool BarShows() { return Cover().object().FirstInChildren<Slider>(true)->object().active(); }
  static float Progress() { return Cover().object().FirstInChildren<Slider>(true)->value(); }
};

TEST_F(FlipServiceTest, CoversThenFillsTheBarThenUncovers) {
  flip.FadeScreenColorOut();
  EXPECT_FALSE(Cover().IsShown());
  flip.FadeScreenColorIn([this] { ++covered; }, true);
  Frame(5);
  flip.FadeScreenColorOut();  // this must not end the other fade, which is not complete yet
  EXPECT_EQ(covered, 0);
  EXPECT_TRUE(BarShows());
  EXPECT_TRUE(FlipService::IsCovered());
  Frame(15);
  EXPECT_EQ(covered, 1);
  EXPECT_EQ(Seen(), (Color{0.114f, 0.114f, 0.122f, 1}));
  Frame(90);
  EXPECT_NEAR(Progress(), 0.5f, 0.05f);
  Frame(200);
  EXPECT_GT(Progress(), 0.95f);
  EXPECT_LT(Progress(), 1);
  flip.FinishProgress();
  EXPECT_EQ(Progress(), 1);
  flip.UpdateProgress(0.3f);
  flip.FinishProgress();  // no progress is running any more
  EXPECT_EQ(Progress(), 0.3f);
  flip.FadeScreenColorOut();
  Frame(15);
  EXPECT_FALSE(FlipService::IsCovered());
  EXPECT_TRUE(Cover().IsShown());
  EXPECT_LT(Seen().a, 1);
  EXPECT_FALSE(BarShows());  // the room is seen by now
  Frame(20);
  EXPECT_FALSE(Cover().IsShown());
  EXPECT_EQ(covered, 1);
}

TEST_F(FlipServiceTest, FlipsByItself) {
  flip.Run(flip.HandleFlip(&Cover(), 0.1f));
  EXPECT_TRUE(Cover().IsShown());
  Frame(60);
  EXPECT_TRUE(Cover().IsShown());  // it waits in game time, which is paused
  TimerService::Instance()->GamePause(false);
  Frame(60);
  EXPECT_FALSE(Cover().IsShown());
}
