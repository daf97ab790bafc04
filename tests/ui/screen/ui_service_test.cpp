/*
 * Tests how the UI service opens, stacks and closes screens, and what it gives back when they go:
 * the player's input, the pause, the mediator and the talk that was waiting. The helper classes
 * write what happens to them into the shared string `notes`, so a test can compare the order of
 * events as one text. The fixture describes screens that differ in layer, depth and flags, and the
 * tests open them by name. Most checks compare the state after closing with the state before
 * opening.
 */
#include "ui/screen/ui_service.h"

#include "data/enums/screens.h"
#include "engine/ui/picture.h"
#include "framework/event_types.h"
#include "framework/timer_service.h"
#include "story/interaction/player_event_listener.h"
#include "tests/ui/screen/screens.h"

using namespace QV;

namespace testscreens {

// Shared by the helpers and outlives a single test, so the fixture clears it at the start. Tests
// clear it again just before the step whose events they want to see.
std::string notes;

struct Hearing : Mediator {
  Hearing(std::string name, Component* view) : Mediator(std::move(name), view) {}
  std::vector<std::string> ListNotificationInterests() const override { return {"CALL"}; }
  void HandleNotification(const Notification&) override { notes += View()->object().name + " hears, "; }
};

struct Screen : UIBase {
  // Name under which the screen's mediator is registered, set by the JSON. "own" asks MediatorName
  // for one instead, which lets several copies of a pop screen be open and hear notifications side
  // by side.
  std::string mediator = "mediator";
  RECORD(Screen, mediator)
  void Init(const Value::List& data) override {
    CurMediator = std::make_shared<Hearing>(mediator == "own" ? MediatorName("own") : mediator, this);
    UIBase::Init(data);
    // Opening with any data makes the screen close itself before OpenUI has returned, and OpenUI
    // then has to return null.
    if (!data.empty()) Close(nullptr);
  }
  void OnClosed() override {
    notes += object().name + " closed, ";
    // `then` is emptied before it is called, so it runs once even if closing is entered again from
    // inside it.
    if (const auto next = std::exchange(then, nullptr)) next();
  }
  std::function<void()> then;
};
REGISTER(Screen)

struct Talk : InteractiveEvent {
  RECORD(Talk)
  void Trigger() override { notes += "talk goes on, "; }
};
REGISTER(Talk)

struct Listener : Mediator {
  Listener() : Mediator("listener") {}
  std::vector<std::string> ListNotificationInterests() const override {
    return {QVEventType::UI_GAME_INFO_DISPLAY};
  }
  // The body is true when the game's info may show again and false when a screen hides it, so
  // opening UIMenu notes "no info" and closing it "info".
  void HandleNotification(const Notification& n) override {
    notes += n.body.As<bool>() ? "info, " : "no info, ";
  }
};

struct UIServiceTest : ScreensTest {
  UIServiceTest() {
    notes.clear();
    game.RegisterMediator(std::make_shared<Listener>());
    Put("UIMain", R"({"Screen": {"FormMode": "InScene", "mediator": "main"}})");
    Put("UIGame", R"({"Screen": {"FormMode": "InScene", "mediator": "game"}})");
    Put("UIMenu", R"({"Screen": {"FormMode": "Fix", "holdsPlayer": true, "mediator": "menu"}})");
    Put("UIBag", R"({"Screen": {"FormMode": "Fix", "depth": 3, "holdsPlayer": true, "mediator": "bag"}})");
    Put("UIDeal",
        R"({"Screen": {"FormMode": "Fix", "holdsPlayer": true, "continuesStory": true, "ofRoom": true,
                                 "mediator": "deal"}})");
    Put("UIText", R"({"Screen": {"FormMode": "Pop", "depth": 0, "mediator": "own"},
                      "children": [{"name": "a", "Panel": {}}, {"name": "b", "Panel": {}}]})");
    Put("UIGlobalTip",
        R"({"Screen": {"FormMode": "Pop", "depth": 0, "mediator": "own", "hasMask": true, "maskClose": true,
                       "holdsPlayer": true, "asks": true}})");
    Start();
  }
  // Initialised before the constructor body runs, so the service must already exist once
  // ScreensTest is constructed.
  UIService& ui = *UIService::Instance();
  static int Depth(const UIBase* screen) { return screen->object().Get<Panel>()->depth; }
};

}  // namespace testscreens
using namespace testscreens;

TEST_F(UIServiceTest, ClosingIsSettledOnceWhicheverWayItHappens) {
  struct Way {
    const char* name;
    std::function<void(UIBase*)> close;
    // What closing must note, whichever way is taken. Only "replaced" differs: opening UIMenu
    // again closes the first one, and then the second is opened and closed too.
    const char* notes = "info, UIMenu closed, ";
  };
  const Way ways[] = {
      {"by name", [&](UIBase*) { ui.CloseUI(UIName::UIMenu); }},
      {"twice", [&](UIBase* s) { ui.CloseUI(s), ui.CloseUI(s); }},
      {"its button", [](UIBase* s) { s->Close(nullptr), s->Close(nullptr); }},
      {"replaced", [&](UIBase*) { ui.CloseUI(ui.OpenUI(UIName::UIMenu)); },
       "info, UIMenu closed, no info, info, UIMenu closed, "},
      {"destroyed", [](UIBase* s) { Destroy(&s->object()); }},
      {"its component", [](UIBase* s) { Destroy(s); }},
  };
  for (const Way& way : ways) {
    SCOPED_TRACE(way.name);
    UIBase* menu = ui.OpenUI(UIName::UIMenu);
    ASSERT_TRUE(menu);
    Frame();
    EXPECT_TRUE(InputService::DisablePlayerInput());
    // Drops the "no info" that opening has just noted.
    notes.clear();
    way.close(menu);
    Frame(2);
    EXPECT_EQ(notes, way.notes);
    EXPECT_FALSE(InputService::DisablePlayerInput());
    EXPECT_FALSE(ui.IsOpened(UIName::UIMenu));
    EXPECT_FALSE(game.RetrieveMediator("menu"));
    EXPECT_FALSE(World::Get().Find("UIMenu"));
  }
  notes.clear();
  EXPECT_FALSE(ui.OpenUI(UIName::UIMenu, {"closes itself in Init"}));
  EXPECT_EQ(notes, "no info, info, UIMenu closed, ");
  EXPECT_FALSE(InputService::DisablePlayerInput());
  EXPECT_EQ(errors, "");
}

TEST_F(UIServiceTest, ASuccessorOpenedWhileClosingStays) {
  auto* first = ui.Open<Screen>(UIName::UIMenu);
  // The successor has the same name and the same mediator name as the screen being closed. Neither
  // the rest of that closing nor the second CloseUI(first) may take it, its mediator or its hold
  // on the input away.
  first->then = [&] { ui.OpenUI(UIName::UIMenu); };
  ui.CloseUI(first);
  ui.CloseUI(first);
  Frame();
  EXPECT_TRUE(ui.IsOpened(UIName::UIMenu));
  EXPECT_TRUE(game.RetrieveMediator("menu"));
  EXPECT_TRUE(InputService::DisablePlayerInput());
}

TEST_F(UIServiceTest, TheTalkThatOpenedAShopGoesOnAfterIt) {
  PlayerEventListener::SetCurrentEvent(World::Get().Create("talk")->Add<Talk>());
  // UIMenu comes first and must leave the talk waiting; UIDeal has `continuesStory`, so the talk
  // goes on, but not before the screen has closed.
  for (const UIName name : {UIName::UIMenu, UIName::UIDeal}) {
    UIBase* screen = ui.OpenUI(name);
    notes.clear();
    screen->Close(nullptr);
    EXPECT_EQ(notes,
              name == UIName::UIDeal ? "info, UIDeal closed, talk goes on, " : "info, UIMenu closed, ");
  }
}

TEST_F(UIServiceTest, EachLayerHasItsRule) {
  UIBase* main = ui.OpenUI(UIName::UIMain);
  EXPECT_EQ(Depth(main), 1);
  UIBase* inGame = ui.OpenUI(UIName::UIGame);
  EXPECT_TRUE(main->IsClosed());
  // Opening UIGame closed UIMain for good: closing UIGame does not bring it back.
  ui.CloseUI(inGame);
  EXPECT_FALSE(ui.IsOpened(UIName::UIMain));

  // Fix screens are counted from 1000. UIBag asks for depth 3 and gets 1003; UIMenu names no depth
  // and gets 1001, just as UIMain got 1 in its own layer.
  EXPECT_EQ(Depth(ui.OpenUI(UIName::UIMenu)), 1001);
  EXPECT_EQ(Depth(ui.OpenUI(UIName::UIBag)), 1003);
  EXPECT_EQ(ui.GetUIBaseByName(UIName::UIBag)->object().parent()->name, "Fix");

  UIBase* a = ui.OpenUI(UIName::UIText);
  UIBase* b = ui.OpenUI(UIName::UIText);
  EXPECT_EQ(Depth(a), 2002);
  EXPECT_EQ(Depth(b), 2004);
  Frame();
  EXPECT_EQ(b->object().Child("b")->Get<Panel>()->depth, 2006);
  notes.clear();
  game.SendNotification("CALL");
  EXPECT_EQ(notes, "UIMenu hears, UIBag hears, UIText hears, UIText hears, ");
  ui.CloseUI(a);
  // One of the two pops is gone, so the new one is the second again and gets 2004, not 2006.
  EXPECT_EQ(Depth(ui.OpenUI(UIName::UIText)), 2004);
  EXPECT_FALSE(ui.IsOpened(UIName::UIText));
  EXPECT_TRUE(ui.IsPopOpened(UIName::UIText));
  // Two copies are open at this point, and the name closes both.
  ui.ClosePop(UIName::UIText);
  EXPECT_FALSE(ui.IsPopOpened(UIName::UIText));

  EXPECT_EQ(errors, "");
  // This name was never given a layout with Put, so OpenUI returns null and reports it.
  EXPECT_FALSE(ui.OpenUI(UIName::UIShootingGame));
  EXPECT_NE(errors.find("UIShootingGame"), std::string::npos);
}

TEST_F(UIServiceTest, TheLastScreenGivesTheInputBack) {
  ui.OpenUI(UIName::UIMenu);
  ui.OpenUI(UIName::UIBag);
  ui.OpenUI(UIName::UIGlobalTip);
  EXPECT_TRUE(ui.IsGlobalOpened());
  ui.CloseUI(UIName::UIBag);
  ui.CloseUI(UIName::UIMenu);
  // The tip holds the player as well, so the input stays off until it closes too.
  EXPECT_TRUE(InputService::DisablePlayerInput());
  ui.CloseAllPop();
  EXPECT_FALSE(InputService::DisablePlayerInput());

  InputService::SetDisablePlayerInput(true);  // by the story
  // UIMain does not hold the player, so closing it must leave the story's own lock alone.
  ui.CloseUI(ui.OpenUI(UIName::UIMain));
  EXPECT_TRUE(InputService::DisablePlayerInput());
}

TEST_F(UIServiceTest, ScreensGoWithTheRoomAndWithThePlayer) {
  struct Case {
    const char* what;
    void (UIService::*happens)();
    std::vector<UIName> stay;
  };
  // copy_if keeps this order, so `stay` has to list its screens in the same order.
  const UIName all[] = {UIName::UIGame, UIName::UIMenu, UIName::UIDeal, UIName::UIText, UIName::UIGlobalTip};
  for (const Case& c : {Case{"he leaves the room", &UIService::CloseOfRoom, {UIName::UIGame, UIName::UIMenu}},
                        Case{"he dies", &UIService::LetPlayerGo, {UIName::UIGame, UIName::UIText}},
                        Case{"the title", &UIService::CloseAll, {}}}) {
    SCOPED_TRACE(c.what);
    for (const UIName name : all) ui.OpenUI(name);
    // The pause belongs to the menu: it must last while the menu is open and end when the menu is
    // closed, by whatever call.
    ui.GetUIBaseByName(UIName::UIMenu)->HoldGame();
    (ui.*c.happens)();
    std::vector<UIName> open;
    std::ranges::copy_if(all, std::back_inserter(open),
                         [&](UIName name) { return ui.IsOpened(name) || ui.IsPopOpened(name); });
    EXPECT_EQ(open, c.stay);
    EXPECT_EQ(TimerService::IsPause, ui.IsOpened(UIName::UIMenu));
    ui.CloseAll();
  }
}

TEST_F(UIServiceTest, ScreensWorkWhileTheGameIsPaused) {
  TimerService::Instance()->GamePause(true);
  UIBase* tip = ui.OpenUI(UIName::UIGlobalTip);
  EXPECT_EQ(tip->basePanel->alpha, 0);  // no flash before it fades in
  Frame(5);
  EXPECT_GT(tip->basePanel->alpha, 0);
  EXPECT_LT(tip->basePanel->alpha, 1);
  Frame(15);
  EXPECT_EQ(tip->basePanel->alpha, 1);
  EXPECT_TRUE(tip->alphaEnd);

  int answers = 0;
  // The callback waits for the button's animation: not yet after 2 frames, exactly once after 7,
  // although the game is paused.
  tip->AnimaButton(&tip->object(), [&] { ++answers; });
  Frame(2);
  EXPECT_EQ(answers, 0);
  Frame(5);
  EXPECT_EQ(answers, 1);

  Click({900, 500});  // on the dark area around the tip
  EXPECT_TRUE(!ui.IsGlobalOpened());
  EXPECT_EQ(errors, "");
}
