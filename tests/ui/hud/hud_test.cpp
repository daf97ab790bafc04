// Numbers and texts over the heads of characters.
#include <nlohmann/json.hpp>

#include "engine/animation/animator.h"
#include "engine/assets/assets.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/input/input.h"
#include "engine/ui/bars.h"
#include "engine/ui/pointer.h"
#include "engine/ui/screen_root.h"
#include "tests/actors/room.h"
#include "ui/hud/hp_shield_slider.h"
#include "ui/hud/hud_manager.h"
#include "ui/hud/operation_progress.h"
#include "ui/hud/point_slider.h"
#include "ui/hud/qv_number.h"

using namespace room;

TEST(FloatingNumbers, TheColourChoosesTheGlyphs) {
  Object* object = NewObject("数字");
  auto* picture = NewObject("Sprite", NewObject("帧", object))->Add<SpriteRenderer>();
  auto* animator = object->Add<Animator>();
  auto* number = object->Add<QVNumber>();
  QVNumber::Glyphs* sets[] = {&number->whiteArr,      &number->redArr,       &number->greenArr,
                              &number->blueBorderArr, &number->redBorderArr, &number->vadCRITArr,
                              &number->diruCRITArr,   &number->specialArr};
  for (auto* set : sets)
    while (set->size() < 11) set->push_back(std::make_shared<Sprite>());

  for (int color = 0; color < 7; ++color) {
    number->Show(static_cast<EBloodColor>(color), 9);
    EXPECT_EQ(picture->sprite, (*sets[color])[9]) << color;
  }
  EXPECT_EQ(animator->Int("EMotion"), 1);
  number->SpecialShow(ESpecialCharacter::Miss);
  EXPECT_EQ(picture->sprite, number->specialArr[1]);
  number->Show(EBloodColor::白色, 11);  // there is no such digit
  EXPECT_EQ(picture->sprite, nullptr);
  World::Get().DestroyNow(object);
}

// The menu hides the gauge while the partner changes her style.
TEST(Knives, AreShownThoughCountedWhileHidden) {
  Object* object = World::Get().Create("knives", nullptr, false);
  auto* gauge = object->Add<KnifeSlider>();
  gauge->UpdateValue(4, 3);
  object->SetActive(true);
  EXPECT_EQ(gauge->uv.width, 3);
  World::Get().DestroyNow(object);
}

struct LeavingABattle : RoomTest {};

TEST_F(LeavingABattle, TakesAPressOfItsOwn) {
  Object* object = NewObject("bar");
  auto* bar = object->Add<OperationProgress>();
  bar->opTip = NewObject("hints", object);
  bar->allowLeavingGo = NewObject("how to leave", object);
  bar->opBar = NewObject("slider", object)->Add<Slider>();
  const auto press = [](bool down) {
    input::Send({.name = "MouseRight", .down = down});
    for (int frame = 0; frame < 20; ++frame) World::Get().Step(1 / 60.0);
  };
  press(true);
  bar->ShowAllowLeaving();
  press(true);
  EXPECT_EQ(bar->bCount, 0) << "the button was held in the fight";
  press(false);
  press(true);
  EXPECT_GT(bar->bCount, 0);
  press(false);

  // A thumb that rests on the screen still does so when the other one has walked.
  QVConfig::setupConfig->mobileMode = true;
  pointers::Start();
  input::LoadBindings(R"({"deadZone": 0, "buttons": {}, "axes": {"Horizontal": {"axis": "TouchStickX"}}})");
  using On = InputEvent::Kind;
  const auto touch = [&](On kind) {
    input::Send({.kind = kind});
    press(false);
  };
  touch(On::TouchDown);
  bar->ShowAllowLeaving();
  for (const float pushed : {1, 0}) {
    input::Send({.kind = On::PadAxis, .name = "TouchStickX", .value = pushed});
    press(false);
    EXPECT_EQ(bar->bCount, 0);
  }
  touch(On::TouchUp);
  touch(On::TouchDown);
  EXPECT_GT(bar->bCount, 0);
  touch(On::TouchUp);

  Object* screens = NewObject("screens");
  screens->Add<ScreenRoot>()->camera = NewObject("camera", screens)->Add<Camera>();
  NewObject("control", screens)->Add<PointerTarget>()->size = {9, 9};
  input::Send({.kind = On::TouchDown, .id = 1, .position = ScreenSize() / 2});
  press(false);
  touch(On::TouchDown);
  EXPECT_EQ(bar->bCount, 0) << "the other thumb rests on a control";
  for (const int finger : {0, 1}) input::Send({.kind = On::TouchUp, .id = finger});
  press(false);
}

struct HeadTexts : RoomTest {
  HudManager* hud;
  HeadTexts() {
    Object* eye = NewObject("Camera");
    eye->tag = "MainCamera";
    eye->SetPosition({0, 0, -12});
    eye->Add<Camera>()->orthographic = false;
    Object* screens = NewObject("Screens");
    screens->Add<ScreenRoot>()->camera = NewObject("Camera", screens)->Add<Camera>();
    Object* object = NewObject("Hud");
    hud = object->Add<HudManager>();
    hud->CanvasParent = object;
    hud->TextTemplate = Template::Parse(
        "HudText", R"({"HudText": {"m_Text": "text"}, "children": [{"name": "text", "Label": {}}]})");
  }
  void Add(Fighter* of, HudGuidance way, float start) const {
    hud->NewText("回天", &of->object(), {1, 1, 1, 1}, 35, 20, start, 2.5f, way);
  }
  static std::size_t Shown() { return HudManager::texts.size(); }
};

TEST_F(HeadTexts, DriftAndFade) {
  Fighter* role = AddFighter("Player", {0, 0});
  Add(role, HudGuidance::Up, 1);
  Add(role, HudGuidance::Down, -3);  // flies up first, then falls
  Add(role, HudGuidance::LeftUp, 1);
  const auto texts = HudManager::texts;
  Steps(60);
  const float thrown = texts[1]->Ycountervail;
  EXPECT_GT(texts[0]->Ycountervail, 0);
  EXPECT_EQ(texts[0]->Xcountervail, 0);
  EXPECT_GT(thrown, 0);
  EXPECT_LT(texts[2]->Xcountervail, 0);
  EXPECT_EQ(texts[0]->m_Text->text, "回天");
  EXPECT_NEAR(texts[0]->m_Color.a, 0.16f, 0.03f);
  Steps(10);
  EXPECT_LT(texts[1]->Ycountervail, thrown);
  Steps(10);
  EXPECT_EQ(Shown(), 0u);
  EXPECT_FALSE(texts[0]);
}

TEST_F(HeadTexts, GoWithWhomTheyFollowAndWithTheirManager) {
  Fighter *one = AddFighter("Enemy", {0, 0}), *other = AddFighter("Enemy", {1, 0});
  Add(one, HudGuidance::Up, 1);
  Add(other, HudGuidance::Up, 1);
  Destroy(&one->object());
  Destroy(&other->object());
  Steps(1);
  EXPECT_EQ(Shown(), 1u);
  Steps(1);
  EXPECT_EQ(Shown(), 0u);

  for (int i = 0; i < 5; ++i) Add(AddFighter("Enemy", {0, 0}), HudGuidance::Up, 1);
  const auto texts = HudManager::texts;
  hud->object().SetActive(false);
  EXPECT_EQ(Shown(), 0u);
  EXPECT_FALSE(texts[4]);
}

struct EnemyBars : RoomTest {
  HPShieldSlider* bars;
  EnemyBars() {
    std::string source;
    ReadFile("content/Prefabs/UI/HpShieldSlider.template.json", source);
    bars = Template::Parse("HpShieldSlider", nlohmann::json::parse(source, nullptr, true, true).dump())
               ->Make()
               ->Get<HPShieldSlider>();
  }
};

TEST_F(EnemyBars, TheShadowWaitsForTheLastHit) {
  bars->UpdateHPValue(0.8f);
  bars->ReduceHpDelay(0.8f);
  Steps(10);
  EXPECT_FLOAT_EQ(bars->hp->fill, 0.8f);
  bars->UpdateHPValue(0);
  bars->ReduceHpDelay(0);
  EXPECT_TRUE(bars->dead->activeSelf());
  Steps(24);
  EXPECT_FLOAT_EQ(bars->hp->fill, 0);
  EXPECT_FLOAT_EQ(bars->hpDelay->fill, 1);
  Steps(14);
  EXPECT_NEAR(bars->hpDelay->fill, 0.5f, 0.1f);
  Steps(20);
  EXPECT_FLOAT_EQ(bars->hpDelay->fill, 0);
  bars->object().SetActive(false);
  bars->UpdateHPValue(1);
  EXPECT_FLOAT_EQ(bars->hp->fill, 0);
}

TEST_F(EnemyBars, MarksStandAtEachFullUnit) {
  const auto marks = [&](int max, int unit) {
    Object* bar = NewObject("bar");
    bar->Add<SpriteWidget>();
    bars->SetSplit(max, unit, 100, bar);
    std::vector<int> places;
    for (const Object* mark : bar->children())
      places.push_back(static_cast<int>(std::lround(mark->localPosition().x)));
    return places;
  };
  EXPECT_EQ(marks(250, 100), (std::vector{-10, 30}));
  EXPECT_EQ(marks(100, 100), std::vector<int>{});
  EXPECT_EQ(marks(250, 0), std::vector<int>{});
}
