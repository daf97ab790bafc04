/*
 * Tests the windows of the Lodra namespace: how the manager hides and restores them, how message
 * box and waiting sign behave when calls overlap, how a guide runs its steps and which cells a
 * wrap grid shows. The tests are independent of each other and call the classes directly, with
 * objects built in code.
 */
#include "app/host/game.h"
#include "engine/core/world.h"
#include "engine/ui/picture.h"
#include "windows/guide.h"
#include "windows/messages.h"
#include "windows/wrap_grid.h"

using namespace Lodra;

namespace {

struct SavedWindow : UIWindow {
  std::shared_ptr<CacheWinInfo> saveState() override {
    auto info = std::make_shared<CacheWinInfo>();
    info->_resume = [](CacheWinInfo&) { ++resumed; };
    return info;
  }
  // Static, because the window that saved its state is already gone when the state is resumed.
  static inline int resumed = 0;
};

struct WindowsTest : testing::Test {
  QV::Game game;
  // The game owns the manager, so `game` has to be declared first.
  UIWindowManager& manager = *game.addObject(std::make_unique<UIWindowManager>(), {});
};

}  // namespace

TEST_F(WindowsTest, OpeningOneHidesOthersThatCanBeRestored) {
  const auto open = [&](const std::string& name, WinType type, bool hidesOthers) {
    Object* object = NewObject("");
    object->Add<SpriteWidget>()->depth = 5;
    auto* window = object->Add<SavedWindow>();
    window->_winType = type;
    window->_hideOtherWindowWhenShow = hidesOthers;
    window->_beHideWhenOtherWindowOpen = !hidesOthers;
    EXPECT_EQ(manager.setWindow(name, object, UI_LAYER::COMMON_UI, UI_TYPE::COMMON), window);
    EXPECT_FALSE(object->activeSelf());
    // Registering the window raises the sprite's own depth of 5 by 301.
    EXPECT_EQ(object->Get<SpriteWidget>()->depth, 306);
    manager.show(name);
    return window;
  };
  open("map", WinType::Type1, false);
  open("plain", WinType::Normal, false);
  UIWindow* bag = open("bag", WinType::Type2, true);
  EXPECT_TRUE(bag->isVisible());
  EXPECT_EQ(manager.find("map"), nullptr);
  EXPECT_EQ(manager.find("plain"), nullptr);
  EXPECT_EQ(manager.getCacheWinInfoCount(), 1);  // only windows of another type
  // Resuming for the bag runs the `_resume` that the hidden window had saved.
  EXPECT_NE(manager.resumeCacheWin(bag), nullptr);
  EXPECT_EQ(SavedWindow::resumed, 1);
  manager.backToLogin();
  EXPECT_EQ(manager.find("bag"), nullptr);
}

TEST_F(WindowsTest, AQuestionMayLeadToTheNext) {
  MsgBox* box = NewObject("box")->Add<MsgBox>();
  std::string answers;
  const auto ask = [&](const std::string& answer, MsgBox::Action then = nullptr) {
    // `answer` and `then` are copied into the callback, because it runs after `ask` has returned.
    box->show(
        answer, MsgBox::ShowType::OK,
        [&answers, answer, then] {
          answers += answer;
          if (then) then();
        },
        UI_LAYER::COMMON_UI, [&answers] { answers += "cancelled "; });
  };
  ask("first ", [&] { ask("second "); });
  // The callback of the first question shows the second in the same box, so finishing the first
  // must not hide the box again.
  box->onOK();
  EXPECT_TRUE(box->Visible());
  box->onOK();
  EXPECT_FALSE(box->Visible());
  ask("third ");
  box->onCancel();
  EXPECT_FALSE(box->Visible());
  EXPECT_EQ(answers, "first second cancelled ");
}

TEST_F(WindowsTest, WaitingEndsWithTheLastHideOrAfterATime) {
  Waiting* waiting = NewObject("waiting")->Add<Waiting>();
  waiting->show();
  waiting->show();
  waiting->hide();
  EXPECT_TRUE(waiting->object().activeSelf());
  waiting->hide();
  // One hide too many. The count must not fall below 0, or the next show would not bring it to 1.
  waiting->hide();
  EXPECT_FALSE(waiting->object().activeSelf());
  waiting->show();
  EXPECT_EQ(waiting->count, 1);
  for (int i = 0; i < 16; ++i) World::Get().Step(1);
  EXPECT_FALSE(waiting->object().activeSelf());
}

TEST(GuideGroup, RunsItsStepsInOrder) {
  GuideGroup group;
  for (const std::uint32_t id : {1, 2, 4}) {  // without step 3, the group ends after step 2
    const auto step = group._guideSteps[id] = std::make_shared<GuideStep>();
    step->_id = id;
    step->_end_trigger_type = "click";
    step->_end_trigger_para = std::to_string(id);
  }
  EXPECT_FALSE(group.process("click", "1"));
  group.begin("");
  // True means that the group is still running, not that a step has ended: "2" does not fit step
  // 1, which stays current.
  EXPECT_TRUE(group.process("click", "2"));
  EXPECT_TRUE(group.update());
  EXPECT_EQ(group._curStep->_id, 1);
  EXPECT_TRUE(group.process("click", "1"));
  EXPECT_EQ(group._curStep->_id, 2);
  // "*" ends the current step whatever its parameter is. Step 2 is followed by no step 3, so the
  // group stops and returns false, and step 4 is not reached.
  EXPECT_FALSE(group.process("click", "*"));
  EXPECT_FALSE(group._isActive);
}

TEST(UIWrapGrid, ShowsOnlyWhatIsInView) {
  Object* view = NewObject("view");
  auto* panel = view->Add<Panel>();
  panel->clips = true;
  panel->clipSize = {600, 400};
  auto* scroll = view->Add<ScrollView>();
  scroll->horizontal = true;
  scroll->vertical = false;
  Object* grid = NewObject("grid", view);
  Object* near = NewObject("near", grid);
  // The view is 600 wide, so its right edge lies at 300. A cell whose middle is 50 beyond it still
  // counts as in view; one 150 beyond does not.
  near->SetLocalPosition({350, 0, 0});
  Object* far = NewObject("far", grid);
  far->SetLocalPosition({450, 0, 0});
  grid->Add<UIWrapGrid>()->InitGrid();
  EXPECT_TRUE(near->activeSelf());
  EXPECT_FALSE(far->activeSelf());
}
