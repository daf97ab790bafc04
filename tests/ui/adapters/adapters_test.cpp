#include "data/config/qv_config.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/label.h"
#include "engine/ui/tween.h"
#include "ui/adapters/adapter_tip.h"
#include "ui/adapters/object_adapters.h"
#include "ui/adapters/size_adapters.h"

using namespace QV;

template <class Adapter, class W>
static Vec2 Fitted(Vec2 design, Vec2 screen) {
  SetScreenSize(1920, 1080);
  Object* object = NewObject("picture");
  W* widget = object->Add<W>();
  widget->SetSize(design.x, design.y);
  object->Add<Adapter>();
  SetScreenSize(static_cast<int>(screen.x), static_cast<int>(screen.y));
  World::Get().Step(0.02);
  return widget->Size();
}

TEST(Adapters, FollowTheScreensSize) {
  const Vec2 full{1920, 1080};
  EXPECT_EQ((Fitted<AdapterUITexture, TextureWidget>(full, {2400, 1080})), (Vec2{2400, 1350}));
  EXPECT_EQ((Fitted<AdapterUITexture, TextureWidget>(full, {1440, 1080})), (Vec2{2560, 1440}));
  EXPECT_EQ((Fitted<AdapterUITexture, TextureWidget>(full, full)), full);
  EXPECT_EQ((Fitted<AdapterUITextureCustom, TextureWidget>({960, 540}, {1280, 720})), full);
  EXPECT_EQ((Fitted<AdapterUITextureCustom, TextureWidget>(full, {1024, 768})), (Vec2{2560, 1440}));
  EXPECT_EQ((Fitted<AdapterUITextureW, TextureWidget>({2048, 100}, {1280, 720})), (Vec2{1920, 100}));
  EXPECT_EQ((Fitted<AdapterRectSize, SpriteWidget>(full, {2400, 1080})), (Vec2{2400, 1080}));
  EXPECT_EQ((Fitted<AdapterRectSize, SpriteWidget>(full, {1920, 1440})), (Vec2{1920, 1440}));
}

TEST(Adapters, HintsFollowTheDevice) {
  QVConfig::setupConfig = std::make_shared<SetupConfig>();
  Object* hints = NewObject("按键提示");
  for (const char* device : {"触控", "手柄", "键鼠"}) NewObject(device, hints);
  auto* tip = hints->Add<AdapterTip>();
  tip->Init();
  EXPECT_EQ(tip->tipGo->name, "键鼠");
  QVConfig::handlerActive = true;
  World::Get().Step(0.02);
  EXPECT_EQ(tip->tipGo->name, "手柄");
  EXPECT_FALSE(hints->Child("键鼠")->activeSelf());

  auto* button = tip->tipGo->Add<Label>();
  button->text = "A";
  for (const auto& [pad, name] : {std::pair{"PS4", "×"}, {"Xbox", "A"}}) {
    input::SetPadKind(pad);
    World::Get().Step(0.02);
    EXPECT_EQ(button->text, name);
  }
}

TEST(Adapters, FinishedTweensPlayAgain) {
  Object* object = NewObject("object");
  auto* tween = object->Add<ScaleTween>();
  object->Add<TweenReplayer>();
  tween->duration = 0.1f;
  for (int i = 0; i < 20; ++i) World::Get().Step(0.02);
  ASSERT_FALSE(tween->enabled());
  object->SetActive(false);
  object->SetActive(true);
  EXPECT_TRUE(tween->enabled());
}
