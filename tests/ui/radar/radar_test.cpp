#include "ui/radar/radar.h"

#include "story/world/scene_proxy.h"
#include "tests/ui/screen/screens.h"

using namespace QV;

namespace {

struct RadarTest : ScreensTest {
  UIRadar radar;
  CharacterStyle* style = nullptr;

  void SetUp() override {
    PutContent("RadarSmall");
    PutContent("RadarChart");
    PutContent("RadarBig");
    Start();
    game.RegisterProxy(std::make_unique<SceneProxy>());
    SceneProxy::Get()->saveData = std::make_shared<SaveData>();
    style = &SceneProxy::Get()->saveData->characterStyle;
    Object* screen = UIService::Instance()->UiRoot();
    radar.smallRadarTrans = NewObject("small", screen);
    radar.bigRadarTrans = NewObject("big", screen);
    NewObject("mask", radar.bigRadarTrans.get())->SetActive(false);
  }
  std::string Numbers() const {
    std::string numbers;
    for (const Ref<Label>& label : radar.smallRadar->shuXing) numbers += label->text + " ";
    return numbers;
  }
};

}  // namespace

TEST_F(RadarTest, ShowsTenthsAsNumbersAndCharts) {
  *style = {};
  style->jieTou = 35, style->reXue = 12, style->touQie = 59, style->ganXing = 60, style->kanJia = -9;
  radar.Init();
  EXPECT_EQ(Numbers(), "-1 5 6 0 3 1 ");
  Frame(45);
  const RadarBig& big = *radar.bigRadar;
  EXPECT_THAT(big.TopFigureMesh->FigureFactor, testing::ElementsAre(0.6f, 0.05f, 0.2f));
  EXPECT_THAT(big.BottomFigureMesh->FigureFactor, testing::ElementsAre(1, 1.2f, -0.2f));
  const auto& drawn = big.BottomFigureMesh->vertices;
  ASSERT_EQ(drawn.size(), 9u);
  EXPECT_EQ(drawn[2].position.x, 120);  // no farther than the axis
  EXPECT_EQ(drawn[5].position.y, 0);    // nor behind the centre
}

TEST_F(RadarTest, ChangesPulseButNotTheFirstTime) {
  radar.Init();
  Frame(2);
  const RadarBig& big = *radar.bigRadar;
  EXPECT_FALSE(big.wordBlueAnimation->activeSelf());
  style->reXue = 3;  // too little to change the number
  radar.Refresh();
  Frame(10);
  EXPECT_TRUE(big.wordBlueAnimation->activeSelf());
  EXPECT_GT(big.ReXue_Num->object().localScale().x, 1.2f);
  EXPECT_EQ(big.LiXing_Num->object().localScale().x, 1);
  style->liXing = style->kanJia = 10;
  radar.Refresh();
  EXPECT_TRUE(big.wordRedAnimation->activeSelf() && !big.wordBlueAnimation->activeSelf());
  Frame(80);
  EXPECT_EQ(big.ReXue_Num->object().localScale().x, 1);
}

TEST_F(RadarTest, OneOfTheTwoShows) {
  radar.Init();
  for (const bool large : {true, false}) {
    radar.ShowBigRadar();
    EXPECT_EQ(radar.showFlag, large);
    EXPECT_EQ(radar.bigRadar->object().localScale().x, large ? 1 : 0);
    EXPECT_EQ(radar.smallRadar->object().localScale().x, large ? 0 : 1);
    EXPECT_EQ(radar.bigRadarTrans->Child("mask")->activeSelf(), large);
  }
}
