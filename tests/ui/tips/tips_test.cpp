/*
 * Tests the small windows that tell or ask the player something: questions, floating texts,
 * message boxes and the sign for waiting on the network. SetUp describes their layouts and starts
 * the UI service. A test then shows a window, runs enough frames for it to take answers, sends
 * input and compares `said`, to which the callbacks add their words. An answer given twice, or by
 * the wrong window, therefore shows up in the text.
 */
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/items/items.h"
#include "engine/ui/label.h"
#include "framework/event_types.h"
#include "framework/timer_service.h"
#include "tests/ui/screen/screens.h"
#include "ui/tips/float_tip.h"
#include "ui/tips/global_proxy.h"
#include "ui/tips/global_tip.h"
#include "ui/tips/msg_box.h"
#include "ui/tips/net_waiting.h"

using namespace QV;

namespace {

struct TipsTest : ScreensTest {
  std::string said;
  // The callback keeps its own copy of the word, since it runs long after Say has returned.
  std::function<void()> Say(const std::string& word) {
    return [this, word] { said += word + " "; };
  }
  UIService* ui = nullptr;

  void SetUp() override {
    Put("UIGlobalTip",
        R"({"layer": "UI", "UIGlobalTip": {"FormMode": "Pop", "useAlpha": false, "hasMask": true,
        "holdsPlayer": true, "asks": true,
        "lblTips": "text/content", "tipScrollView": "text", "tipBar": "bar", "icon": "icon",
        "fonttitle": "fonttitle", "btnConfirm": "btnOk", "btnCancle": "btnNo"}, "children": [
      {"name": "fonttitle", "Label": {}}, {"name": "icon", "active": false, "TextureWidget": {}},
      {"name": "text", "Panel": {"clips": true, "clipSize": [800, 300]}, "ScrollView": {"verticalBar": "../bar"},
       "children": [{"name": "content", "position": [400, 150],
                     "Label": {"fit": "Wrapped", "width": 780, "pivot": [1, 1]}}]},
      {"name": "bar", "ScrollBar": {}},
      {"name": "btnOk", "position": [-200, -200], "SpriteWidget": {}},
      {"name": "btnNo", "position": [200, -200], "SpriteWidget": {}}]})");
    Put("UIFloatTip", R"({"UIFloatTip": {"FormMode": "Pop", "useAlpha": false,
        "desLabel": "tip/content", "tweenPos": "tip"}, "children": [{"name": "tip",
        "PositionTween": {"enabled": false, "to": [0, 80], "duration": 0.5},
        "children": [{"name": "content", "Label": {}}]}]})");
    Put("UIMsgBox",
        R"({"layer": "UI", "UIMsgBox": {"FormMode": "Fix", "depth": 800, "hasMask": true,
        "title": "title", "content": "content", "bottom": "bottom"}, "children": [
      {"name": "title", "Label": {}}, {"name": "content", "Label": {}}, {"name": "bottom", "Label": {}}, {"name": "no", "position": [200, 0], "SpriteWidget": {}}]})");
    game.RegisterProxy(std::make_unique<UIGlobalProxy>());
    ui = &Start();
    input::Send({.kind = InputEvent::Kind::PadAdded, .name = "Xbox", .id = 1});
  }
  static void Press(const std::string& control) {
    Send({.name = control, .down = true});
    Send({.name = control, .down = false});
  }
  static std::string Text(const Object* object) { return object ? object->Get<Label>()->text : "nothing"; }
  // Takes the last tip in the world's list, which the tests use as the newest. At least one must
  // be open.
  static UIGlobalTip* Tip() { return World::Get().All<UIGlobalTip>().back(); }
  static constexpr int kFlash = 8, kRead = 30;  // frames of a button's flash, and until a tip takes answers
};

}  // namespace

TEST_F(TipsTest, QuestionsAreAnsweredOnceWhateverTheDevice) {
  TimerService::Instance()->GamePause(true);
  struct Way {
    const char* name;
    std::function<void()> answer;
    const char* yesNo;  // the answer when the tip has two buttons
    const char* ok;     // the answer when it has one button
  };
  // The extra presses after the first answer must change nothing. With one button, Escape and the
  // right click do not answer, so in the "Escape" case it is the F after it that gives "yes ".
  for (const Way& way : std::initializer_list<Way>{
           {"F", [] { Press("F"), Press("F"), Press("Escape"); }, "yes ", "yes "},
           {"Escape", [] { Press("Escape"), Press("F"); }, "no ", "yes "},
           {"pad", [] { Press("South"); }, "yes ", "yes "},
           {"right click",
            [] {
              Click({900, 0}, 1);
            },
            "no ", ""},
           {"click",
            [] {
              // This is where btnNo stands. With one button there is nothing to hit here, as btnOk
              // has moved to the middle, and the tip stays open.
              Click({200, -200});
            },
            "no ", ""},
       }) {
    SCOPED_TRACE(way.name);
    for (const bool two : {true, false}) {
      said.clear();
      ui->ShowGlobalTip("title", "text", Say("yes"), two ? Say("no") : nullptr);
      Frame(kRead);
      // A call without a button must not count as an answer: the expected text comes from the
      // input that follows.
      Tip()->ConfirmAct(nullptr);  // as a script may
      way.answer();
      Frame(kFlash);
      const std::string expected = two ? way.yesNo : way.ok;
      EXPECT_EQ(said, expected);
      // The tip must be gone after an answer and still open without one.
      EXPECT_EQ(UIService::IsGlobalOpened(), expected.empty());
      ui->CloseAllPop();
    }
  }
  EXPECT_EQ(errors, "");
}

TEST_F(TipsTest, InTouchModeOnlyFingersAnswer) {
  QVConfig::setupConfig->mobileMode = true;
  ui->ShowGlobalTip("title", "text", Say("yes"), Say("no"));
  Frame(kRead);
  Press("F");
  Frame(kFlash);
  EXPECT_EQ(said, "");
  // Touches are given in screen pixels: (960 + 200, 540 - 200) is btnNo's place (200, -200),
  // measured from the middle of a 1920 x 1080 screen.
  for (const auto kind : {InputEvent::Kind::TouchDown, InputEvent::Kind::TouchUp})
    Send({.kind = kind, .id = 0, .position = {960 + 200, 540 - 200}});
  Frame(kFlash);
  EXPECT_EQ(said, "no ");
}

TEST_F(TipsTest, OnlyTheForemostQuestionHearsKeys) {
  ui->ShowGlobalTip("first", "", Say("first"));
  // The second question lies in front of the first, and its answer opens a third, which comes in
  // front in turn. One press of F must answer one question, so the order is second, third, first.
  ui->ShowGlobalTip("second", "", [this] {
    said += "second ";
    ui->ShowGlobalTip("third", "", Say("third"));
  });
  Frame(kRead);
  for (const char* expected : {"second ", "second third ", "second third first "}) {
    Press("F");
    // First the flash of the button just pressed, then the time until the next question takes
    // answers.
    Frame(kFlash + kRead);
    EXPECT_EQ(said, expected);
  }
  EXPECT_FALSE(UIService::IsGlobalOpened());
}

TEST_F(TipsTest, OpenQuestionsCanChangeTheirText) {
  ui->ShowGlobalTip("title", "one<n>two", nullptr);
  UIGlobalTip* first = Tip();
  EXPECT_EQ(Text(first->object().Find("fonttitle")), "[b]title[/b]");
  EXPECT_EQ(first->lblTips->text, "one\ntwo");
  // A single button moves from x = -200 to the middle.
  EXPECT_EQ(first->object().Find("btnOk")->localPosition().x, 0);
  ui->ShowGlobalTip("title", "", nullptr);
  // The new text reaches both open tips, not just the one in front.
  game.SendNotification("UpdtaDesc", "new");
  EXPECT_EQ(first->lblTips->text, "new");
  EXPECT_EQ(Tip()->lblTips->text, "new");

  // The count 3 is shown as "×3" on a line of its own item, and the null entry in the list must do
  // no harm.
  ui->ShowGlobalItem({ItemData::Create(7, 3, EItemType::None), nullptr}, "got", nullptr);
  EXPECT_NE(Tip()->lblTips->text.find("×3\n"), std::string::npos);
  EXPECT_EQ(Tip()->lblTips->align, TextAlign::Center);
}

TEST_F(TipsTest, FloatTextsGoByThemselves) {
  TimerService::Instance()->GamePause(true);
  game.SendNotification(QVEventType::SHOW_FLOAT_TEXT, "saved");
  ui->ShowFloatText("again", 1);
  const auto tips = World::Get().All<UIFloatTip>();
  ASSERT_EQ(tips.size(), 2);
  UIBase* tip = tips[0];
  // The older text is moved up by more than 50, so that the two do not cover each other.
  EXPECT_GT(tip->object().localPosition().y, tips[1]->object().localPosition().y + 50);
  EXPECT_EQ(Text(tip->object().Find("tip/content")), "saved");
  Frame(10);
  EXPECT_GT(tip->object().Find("tip")->localPosition().y, 0);
  Frame(30);
  EXPECT_FALSE(ui->IsPopOpened(UIName::UIFloatTip));
  // Sent without a body, these must neither open a window nor report an error.
  for (const char* silent :
       {"SHOW_GLOBAL_TIP", "SHOW_NET_CONNECTION_TIPS", "HIDE_NET_CONNECTION_TIPS", "NET_SEND_NETWORK_NEWS"})
    game.SendNotification(silent);
  EXPECT_FALSE(ui->HasFuntionUIOpened());
  EXPECT_EQ(errors, "");
}

TEST_F(TipsTest, MessageBoxesTakeTheAnswersTheyAllow) {
  struct Case {
    // How many callbacks are given to Show: yes, then no, then cancel. A key whose answer is not
    // among them does nothing.
    int answers;
    const char* control;
    const char* said;
  };
  for (const Case& c : std::initializer_list<Case>{{1, "Escape", ""},
                                                   {1, "West", ""},
                                                   {1, "F", "yes "},
                                                   {2, "Escape", "no "},
                                                   {2, "West", ""},
                                                   {3, "West", "cancel "}}) {
    SCOPED_TRACE(std::to_string(c.answers) + c.control);
    said.clear();
    // The second Show finds the box already open. The answer must still come once, and `isuse`
    // must be 1, not 2, while the box waits.
    for (int times = 0; times < 2; ++times) {
      if (c.answers == 1) MsgBox::Show(0, "a", "b", "c", Say("yes"));
      if (c.answers == 2) MsgBox::Show(0, "a", "b", "c", Say("yes"), Say("no"));
      if (c.answers == 3) MsgBox::Show(0, "a", "b", "c", Say("yes"), Say("no"), Say("cancel"));
    }
    Frame(kRead);
    Press(c.control);
    EXPECT_EQ(said, c.said);
    EXPECT_EQ(MsgBox::isuse, said.empty() ? 1 : 0);
    // Cases without an answer leave the box open, so it is closed here for the next one.
    ui->CloseUI(UIName::UIMsgBox);
  }
  MsgBox::Show(0, "a", "b", "c", Say("yes"), Say("no"));
  Frame(kRead);
  said.clear();
  Click({200, 0});
  EXPECT_EQ(said, "no ");
}

TEST_F(TipsTest, AMessageBoxKeepsKeysFromWhatStandsBehindIt) {
  Put("UIMenu", R"({"UIBase": {"FormMode": "Fix", "hasMask": true}})");
  // The fixture has already started, so the layout added by Put has to be loaded again.
  bundles.Init(pack::BinaryList(list));
  ui->OpenUI(UIName::UIMenu);
  MsgBox::Show(0, "a", "b", "c", Say("yes"), Say("no"));
  Frame(kRead);
  // One press must answer the box and go no further; the next one, with the box gone, closes the
  // menu.
  Press("Escape");
  EXPECT_EQ(said, "no ");
  EXPECT_TRUE(ui->IsOpened(UIName::UIMenu));
  Press("Escape");
  EXPECT_FALSE(ui->IsOpened(UIName::UIMenu));
}

TEST_F(TipsTest, ShortWaitsForTheNetworkAreNotShown) {
  Put("Waiting", R"({"active": false, "UINetWaiting": {}, "children": [
    {"name": "animation", "TextureWidget": {"enabled": false}, "TextureArrayAnimation": {"enabled": false}},
    {"name": "mask", "SpriteWidget": {}}, {"name": "netLabel", "Label": {}}]})");
  bundles.Init(pack::BinaryList(list));
  auto* waiting = ui->CreatePart("Waiting", ui->UiRoot())->Get<UINetWaiting>();
  const TextureWidget& picture = *waiting->object().Find("animation")->Get<TextureWidget>();
  waiting->Init();
  ui->_NetWaiting = waiting;
  // A hide without a show must not be counted. If it took the count to -1, the two shows further
  // down would reach only 1, and the first hide after them would already end the waiting.
  ui->HideNetWaiting();
  ui->ShowNetWaiting(false);
  Frame(30);
  ui->HideNetWaiting();
  // Longer than the picture's delay, so a delay that went on after the hide would be noticed here.
  Frame(60);
  EXPECT_FALSE(picture.enabled());
  ui->ShowNetWaiting(false);
  ui->ShowNetWaiting(false);
  Frame(70);
  ui->HideNetWaiting();
  // Two shows were made, so after one hide the picture stays; the second hide switches the object
  // off.
  EXPECT_TRUE(picture.enabled());
  ui->HideNetWaiting();
  EXPECT_FALSE(waiting->object().activeSelf());
}
