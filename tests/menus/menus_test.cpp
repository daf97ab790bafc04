/*
 * Tests the title screen, the settings and the animation book. Most tests start the screen
 * service, open a screen, act through keys or its methods, and look at which screens are open and
 * what the shared services hold. SceneProxy holds the running game, so an empty saveData there
 * means that none has begun. Saves and settings live in the persistent folder, where the tests
 * place or remove files themselves.
 */
#include "app/audio/audio_system.h"
#include "app/scenes/scene_loader.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/save/save_service.h"
#include "framework/helper/ld_utils.h"
#include "menus/settings/ui_set_up.h"
#include "menus/title/ui_animation_book.h"
#include "menus/title/ui_main.h"
#include "story/world/scene_proxy.h"
#include "tests/ui/screen/screens.h"
#include "ui/tips/global_tip.h"

using namespace QV;

namespace {

// Adds the scene loader, the sound and the SceneProxy to the screen fixture.
struct MenusTest : ScreensTest {
  SceneLoader* scenes = game.addObject(std::make_unique<SceneLoader>(), {});
  AudioSystem* audio = game.addObject(std::make_unique<AudioSystem>(), {});

  MenusTest() {
    game.RegisterProxy(std::make_unique<SceneProxy>());
    // Three screens get a bare layout with just a form mode, as the tests merely ask whether they
    // are open. The names in the list below are loaded from the content.
    Put("UIGame", R"({"UIBase": {"FormMode": "InScene"}})");
    Put("UIMiniMap", R"({"UIBase": {"FormMode": "Fix"}})");
    Put("UISave", R"({"UIBase": {"FormMode": "Fix", "hasMask": true}})");
    for (const char* name :
         {"Button", "DropDown", "ScrollBar", "SettingBar", "SettingButton", "SettingToggle", "SettingValue",
          "TipButton", "TitleButton", "UIFrame", "UIGlobalTip", "UIMain", "UISetUp"})
      PutContent(name);
  }

  // Removes the file and returns whether there was one. So a call answers for the time since the
  // last call, and calling it twice in a row gives false the second time.
  bool SettingsWritten() { return std::filesystem::remove(LDUtils::getPersistentPath() + "setUp.gparam"); }
};

}  // namespace

TEST_F(MenusTest, WithoutASaveANewGameBeginsOnce) {
  auto* title = Start().Open<UIMain>(UIName::UIMain, {true});
  ASSERT_TRUE(title);
  Frame();
  EXPECT_TRUE(title->anyKey->activeSelf());
  EXPECT_FALSE(SceneProxy::Get()->saveData);
  // One key leads straight from the title into the game: the title closes, and the new save begins
  // at night with the time stopped.
  Send({.name = "Space", .down = true});
  EXPECT_TRUE(UIService::Instance()->IsOpened(UIName::UIGame));
  EXPECT_FALSE(UIService::Instance()->IsOpened(UIName::UIMain));
  const SaveData& save = *SceneProxy::Get()->saveData;
  EXPECT_EQ(save.currentTimePeriod, ETimePeriod::夜晚);
  EXPECT_TRUE(save.timePeriodStopFlag);
  EXPECT_TRUE(save.openData.CheckCharacterOpen(107));
  EXPECT_TRUE(QVConfig::isNewGame);
}

TEST_F(MenusTest, AGameThatCouldNotBeWrittenCanBeContinued) {
  UIService& screens = Start();
  const auto save = std::make_shared<SaveData>();
  save->saveInfo.name = "第一夜";
  // The save is handed to the service in memory, and the test puts no file beside it. That must be
  // enough for the continue button.
  SaveService::Instance()->SetDefaultSave(save);
  auto* title = screens.Open<UIMain>(UIName::UIMain, {false});
  ASSERT_TRUE(title);
  EXPECT_TRUE(title->btnContinue->active());
}

TEST_F(MenusTest, TheTitleOffersWhatThereIs) {
  // The text is no readable save. For the button to appear, it is enough that the file exists.
  WriteFile(LDUtils::getPersistentPath() + QVConfig::GetSaveFileName() + ".gsave", "a save");
  UIService& screens = Start();
  auto* title = screens.Open<UIMain>(UIName::UIMain, {false});
  ASSERT_TRUE(title);
  Frame();
  EXPECT_FALSE(SceneProxy::Get()->saveData);
  EXPECT_TRUE(title->btnContinue->active());
  EXPECT_FALSE(title->btnStore->active());
  // Continue is chosen from the start, so F triggers it. It opens the list of saves and does not
  // load anything yet.
  EXPECT_EQ(&title->nowUIInteractive->object(), title->btnContinue.get());
  Send({.name = "F", .down = true});
  EXPECT_TRUE(screens.IsOpened(UIName::UISave));
  EXPECT_FALSE(SceneProxy::Get()->saveData);

  title->SwitchToUIInteractive(0, 0);  // the save screen is open and gets the keys
  // The key has to go up first, so that the next down counts as a new press.
  Send({.name = "F", .down = false});
  Send({.name = "F", .down = true});
  EXPECT_FALSE(SceneProxy::Get()->saveData);

  title->ContinueGame(nullptr);  // without an automatic save
  EXPECT_TRUE(SceneProxy::Get()->saveData);
}

TEST_F(MenusTest, SettingsTakeEffectAtOnceAndAreWrittenOnceWhoeverClosesThem) {
  UIService& screens = Start();
  SettingData& settings = *SaveService::Instance()->settingData;
  auto* menu = screens.Open<UISetUp>(UIName::UISetUp);
  ASSERT_TRUE(menu);
  EXPECT_TRUE(menu->backHome->active());
  EXPECT_EQ(menu->volumeBgm->value(), 0.5f);
  EXPECT_TRUE(menu->fullScreen->value());
  screens.CloseUI(UIName::UISetUp);
  // SettingsWritten also clears the file away, which makes the later answers independent of this
  // one.
  EXPECT_FALSE(SettingsWritten());  // nothing was changed

  menu = screens.Open<UISetUp>(UIName::UISetUp);
  menu->volumeBgm->SetValue(1);
  // The slider runs from 0 to 1 and the setting to 2, so a full slider is stored as 2 while the
  // label shows 1.
  EXPECT_EQ(settings.volumeBgm, 2);
  EXPECT_EQ(menu->volumeBgmLabel->text, "1");
  menu->ToggleShowHarm();
  EXPECT_TRUE(settings.showHarm);
  // The change already counts in memory, but the file waits until the menu closes.
  EXPECT_FALSE(SettingsWritten());
  screens.CloseUI(UIName::UISetUp);
  EXPECT_TRUE(SettingsWritten());

  menu = screens.Open<UISetUp>(UIName::UISetUp);
  menu->volumeBgm->SetValue(0.5f);
  World::Get().Pause(true);  // a phone may end the game now
  EXPECT_TRUE(SettingsWritten());
  screens.CloseUI(UIName::UISetUp);
  // The pause has written the change, so closing finds nothing new to write.
  EXPECT_FALSE(SettingsWritten());

  // Stays set after this test unless the fixture resets it, so it comes last, after the checks of
  // the desktop layout.
  QVConfig::setupConfig->mobileMode = true;
  menu = screens.Open<UISetUp>(UIName::UISetUp);
  EXPECT_FALSE(menu->vSync->object().active());
  EXPECT_EQ(menu->left->localPosition().y, 350);
}

TEST_F(MenusTest, TheSettingsLeadBackToTheTitle) {
  UIService& screens = Start();
  WriteFile(LDUtils::getPersistentPath() + QVConfig::GetSaveFileName() + ".gsave", "a save");
  screens.OpenUI(UIName::UIGame);
  screens.OpenUI(UIName::UIMiniMap);
  auto* menu = screens.Open<UISetUp>(UIName::UISetUp);
  menu->OnClick(menu->backHome.get());
  Frame(60);
  const auto questions = World::Get().All<UIGlobalTip>();
  ASSERT_EQ(questions.size(), 1u);  // asks first, as nothing has been saved
  // Answers the question through its own button object, which tells ConfirmAct what was chosen.
  questions[0]->ConfirmAct(questions[0]->object().Find("btnOk"));
  Frame(20);
  EXPECT_TRUE(screens.IsOpened(UIName::UIMain));
  // The way back must close the screens of the game too, not just the settings it started from.
  for (const UIName gone : {UIName::UISetUp, UIName::UIMiniMap, UIName::UIGame})
    EXPECT_FALSE(screens.IsOpened(gone)) << nameOf(gone);
}

TEST_F(MenusTest, TheBookShowsItsReader) {
  Object* made = NewObject("book");
  auto* book = made->Add<UIAnimationBook>();
  book->male = NewObject("male", made);
  book->female = NewObject("female", made);
  // The first value chooses the reader: false shows the female figure. Without values the male one
  // is the default, and the width goes from 0 to 1.
  book->Init({false, 0});
  EXPECT_EQ(made->localScale().x, 0);
  EXPECT_TRUE(book->female->activeSelf());
  book->Init({});
  EXPECT_EQ(made->localScale().x, 1);
  EXPECT_FALSE(book->female->activeSelf());
}
