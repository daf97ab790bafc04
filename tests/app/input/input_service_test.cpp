/*
 * Checks how InputService turns keyboard, mouse, pad and touch events into answers, and how asking
 * can change the device in use, kept in QVConfig::handlerActive (true for the pad). The tests send
 * raw events with input::Send, step the world so that they take effect, and then ask. The larger
 * tables are rows of Case, which Try sends, asks about and releases again. Bindings come from
 * content/input.json, and tests change the setup through the shared QVConfig::setupConfig.
 */
#include "app/input/input_service.h"

#include "app/host/game.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "engine/assets/assets.h"
#include "engine/input/devices.h"
#include "engine/input/input.h"
#include "engine/platform/application.h"
#include "framework/event_types.h"
#include "world/map_mgr.h"

using namespace QV;
using On = InputEvent::Kind;
using In = InputService;

namespace {

// For a Case, kNone means that asking leaves the device in use as it was.
enum Device { kNone, kKeyboard, kPad };

struct Push {
  const char* control;
  // 1 is a full press and 0 lets go; axes and the wheel also take other values.
  float value = 1;
};

// Inputs that come at the same time, and what InputService then returns.
struct Case {
  const char* question;
  std::function<float()> ask;
  std::vector<Push> pushed;
  float answer;
  Device noticed;  // becomes the device in use
};
// Fills the first two members of a Case: ASK(GetMoveH) gives the text "GetMoveH" and a function
// that returns In::GetMoveH() as a float, so that yes-or-no questions and axes fit in one table.
#define ASK(Question) #Question, [] { return static_cast<float>(In::Question()); }

struct InputServiceTest : testing::Test {
  World& world = World::Get();

  InputServiceTest() {
    std::string bindings;
    ReadFile("content/input.json", bindings);
    EXPECT_TRUE(input::LoadBindings(bindings));
    // A new setup for each test keeps mobileMode or allowDebug from reaching the next one.
    QVConfig::setupConfig = std::make_shared<SetupConfig>();
  }
  void Connect(const char* pad) { input::Send({.kind = On::PadAdded, .name = pad, .id = 1}); }
  // The name alone decides the kind of event: "Wheel", the touch stick and the pad's axes have
  // their own kinds, and the rest are keys, mouse and pad buttons included. A value of -1 counts
  // as down, as it is not 0.
  void Send(const Push& push) {
    const std::string name = push.control;
    const bool isAxis = name.starts_with("TouchStick") ||
                        std::count(std::begin(input::kPadAxes), std::end(input::kPadAxes), name) > 0;
    const On kind = name == "Wheel" ? On::Wheel : isAxis ? On::PadAxis : On::Key;
    input::Send({.kind = kind, .name = name, .down = push.value != 0, .value = push.value});
  }
  void Frame(const std::vector<Push>& pushes = {}) {
    for (const Push& push : pushes) Send(push);
    world.Step(0.02);
  }
  // Asks twice in the same frame, once with each device in use, because the answer must not depend
  // on it. Afterwards handlerActive must show the noticed device, or the earlier one for kNone.
  void Try(const Case& c) {
    std::string what = c.question;
    for (const Push& push : c.pushed) what += std::string(" ") + push.control;
    Frame(c.pushed);
    for (const bool before : {false, true}) {  // whichever device was in use
      In::ActiveHandler(before);
      EXPECT_FLOAT_EQ(c.ask(), c.answer) << what;
      EXPECT_EQ(QVConfig::handlerActive, c.noticed == kNone ? before : c.noticed == kPad) << what;
    }
    // Let go and step once more, or a control still held would answer in the next case and could
    // not be pressed anew.
    for (const Push& push : c.pushed) Send({push.control, 0});
    Frame();
  }
};

// Replaces an operation: always returns `answer`.
struct Answering : Patch {
  Value answer;
  explicit Answering(Value answer) : answer(std::move(answer)) {}
  Value Call(std::span<const Value>) override { return answer; }
  Routine Run(std::vector<Value>) override { co_return; }
};

}  // namespace

// Pad buttons mean the same on every kind of pad that the game knows.
TEST_F(InputServiceTest, TheFirstDeviceToReportAnswers) {
  // Rows with several inputs show which one wins: for GetMoveH the key A beats the stick, while
  // for CheckXDown the pad's West decides the device although the mouse is pressed too. CheckXDown
  // changes the device and CheckX does not, though both answer 1. A stick at 0.1 counts as at
  // rest, and a trigger at 0.625 answers 0.5, so these values are not passed on raw.
  const Case cases[] = {
      {ASK(GetMoveH), {{"D"}}, 1, kKeyboard},
      {ASK(GetMoveH), {{"LeftX", -1}}, -1, kPad},
      {ASK(GetMoveH), {{"A"}, {"LeftX", 1}}, -1, kKeyboard},
      {ASK(GetMoveH), {{"LeftX", 0.1f}}, 0, kNone},
      {ASK(GetMoveV), {{"LeftY", 1}}, 1, kPad},
      {ASK(CheckXDown), {{"MouseLeft"}}, 1, kKeyboard},
      {ASK(CheckXDown), {{"MouseLeft"}, {"West"}}, 1, kPad},
      {ASK(CheckX), {{"MouseLeft"}}, 1, kNone},
      {ASK(CheckYDown), {{"MouseRight"}, {"North"}}, 1, kPad},
      {ASK(CheckY), {{"North"}}, 1, kNone},
      {ASK(CheckOptionDown), {{"I"}}, 1, kNone},
      {ASK(CheckOptionDown), {{"Escape"}, {"Start"}}, 1, kKeyboard},
      {ASK(CheckOptionDown), {{"Start"}}, 1, kPad},
      {ASK(CheckHandleKBOK), {{"F"}, {"South"}}, 1, kKeyboard},
      {ASK(CheckHandleKBOK), {{"South"}}, 1, kPad},
      {ASK(CheckHandleKBOK), {{"East"}}, 0, kNone},
      {ASK(CheckUICancel), {{"East"}, {"MouseRight"}}, 1, kPad},
      {ASK(CheckUICancel), {{"MouseRight"}}, 1, kKeyboard},
      {ASK(CheckUIHandleYKeybordRDown), {{"R"}}, 1, kKeyboard},
      {ASK(CheckUIHandleYKeybordR), {{"R"}}, 1, kNone},
      {ASK(CheckUIHandleXDown), {{"MouseRight"}}, 0, kNone},
      {ASK(CheckUIRightStickDown), {{"RightStick"}}, 1, kNone},
      {ASK(GetCrossY), {{"Q"}, {"E"}}, 1, kNone},
      {ASK(GetCrossY), {{"E"}, {"PadUp"}}, -1, kNone},
      {ASK(CheckCrossYBottom), {{"PadDown"}}, 1, kPad},
      {ASK(GetCrossX), {{"C"}, {"Z"}, {"Wheel", 3}}, 1, kNone},
      {ASK(GetCrossX), {{"Wheel", -1}, {"PadRight"}}, -2, kNone},
      {ASK(GetCrossX), {{"PadRight"}}, 1, kPad},
      {ASK(CheckLBShiftDown), {{"LeftShift"}, {"LeftShoulder"}}, 1, kNone},
      {ASK(CheckLBShiftDown), {{"LeftShoulder"}}, 1, kPad},
      {ASK(CheckRBAlt), {{"RightShoulder"}}, 1, kNone},
      {ASK(CheckLTCtrl), {{"LeftCtrl"}, {"LeftTrigger", 0.6f}}, 1, kNone},
      {ASK(CheckLTCtrl), {{"LeftTrigger", 0.625f}}, 0.5f, kPad},
      {ASK(CheckRTTab), {}, 0, kNone},
      {ASK(CheckHandleKeyDown), {{"Back"}}, 1, kPad},
      {ASK(CheckHandleKeyDown), {{"F"}}, 0, kNone},
  };
  for (const char* pad : {"Xbox", "PS4"}) {
    SCOPED_TRACE(pad);
    // Set by hand to agree with the pad that is connected next.
    HandleInput::isPS4 = pad == std::string("PS4");
    Connect(pad);
    for (const Case& c : cases) Try(c);
    // Both pads use id 1, so the first has to go before the second comes.
    input::Send({.kind = On::PadRemoved, .id = 1});
  }
}

TEST_F(InputServiceTest, TouchControlsAnswerForMovingAndFighting) {
  // On a phone the touch stick replaces D and W, and TouchX replaces the mouse and West. Some keys
  // still answer, as the rows with C and Escape show.
  QVConfig::setupConfig->mobileMode = true;
  for (const Case& c : std::initializer_list<Case>{
           {ASK(GetMoveH), {{"D"}, {"TouchStickX", -1}}, -1, kNone},
           {ASK(GetMoveV), {{"W"}}, 0, kNone},
           {ASK(CheckXDown), {{"TouchX"}}, 1, kNone},
           {ASK(CheckXDown), {{"MouseLeft"}, {"West"}}, 0, kNone},
           {ASK(CheckY), {{"TouchY"}}, 1, kNone},
           {ASK(CheckCrossYTop), {{"TouchQ"}}, 1, kNone},
           {ASK(GetCrossY), {{"E"}}, 0, kNone},
           {ASK(GetCrossX), {{"C"}}, 1, kNone},
           {ASK(CheckOptionDown), {{"Escape"}}, 1, kKeyboard},
       })
    Try(c);
  EXPECT_EQ(In::GetScreenClickPosition(), Vec2{});
  input::Send({.kind = On::TouchDown, .id = 0, .position = {5, 7}});
  Frame();
  EXPECT_EQ(In::GetScreenClickPosition(), (Vec2{5, 7}));
}

TEST_F(InputServiceTest, AQuestionOnTheScreenTakesTheScreensKeys) {
  // Pretends that a question is open. The three screen checks then stay silent though their keys
  // are pressed, while CheckHandleKBOK still sees F.
  findOperations("QV.UIService.IsGlobalOpened")[0]->Replace(std::make_unique<Answering>(true));
  Frame({{"F"}, {"Escape"}, {"West"}});
  EXPECT_FALSE(In::CheckUIOK() || In::CheckUICancel() || In::CheckUIHandleXDown());
  EXPECT_TRUE(In::CheckHandleKBOK());

  findOperations("QV.UIService.CheckUIOver")[0]->Replace(std::make_unique<Answering>(true));
  // Starts from the pad, so that a change to the mouse can be seen.
  In::ActiveHandler(true);
  Frame({{"MouseLeft"}});
  EXPECT_FALSE(In::CheckXDown());
  EXPECT_FALSE(QVConfig::handlerActive) << "the click was noticed all the same";
}

TEST_F(InputServiceTest, ThePlayerChoosesWhatConfirms) {
  // South confirms with style 0, cancels with style 1 and does neither with style 2. All three are
  // asked in the frame of a single press, since the style is read when asking.
  const std::pair<int, std::array<bool, 2>> styles[] = {{0, {true, false}}, {1, {false, true}}, {2, {}}};
  Connect("Xbox");
  Frame({{"South"}});
  for (const auto& [style, answers] : styles) {
    findOperations("QV.SaveService.GetConfirmStyle")[0]->Replace(std::make_unique<Answering>(style));
    EXPECT_EQ(HandleInput::GetOkDown(), answers[0]) << style;
    EXPECT_EQ(HandleInput::GetCancelDown(), answers[1]) << style;
  }
}

TEST_F(InputServiceTest, ATriggerIsAButtonToo) {
  for (const bool isPS4 : {false, true}) {
    HandleInput::isPS4 = isPS4;
    std::string seen;
    // Only the frame in which the trigger goes down counts. Holding it at 1 gives no second press,
    // but falling to 0.3 is enough to let go, so the next full pull counts again.
    for (const float pulled : {0.0f, 1.0f, 1.0f, 0.3f, 1.0f, 0.0f}) {
      Frame({{"RightTrigger", pulled}});
      seen += In::CheckRtGDown() ? "x" : ".";
    }
    EXPECT_EQ(seen, ".x..x.") << isPS4;
  }
}

TEST_F(InputServiceTest, OnlyThePadInUseShakes) {
  InputService& service = *In::Instance();
  Connect("Xbox");
  Frame();
  // The pad is connected but not in use, so neither call starts the motors.
  service.Viberate();
  service.ViberateStart();
  EXPECT_EQ(input::Vibration(), Vec2{});

  In::ActiveHandler(true);
  EXPECT_FALSE(application::CursorVisible());
  service.Viberate();
  // The short shake runs on real time: it is still on after 0.1 s and over after 0.2 s, although
  // game time stands still.
  world.SetTimeScale(0);  // the game pauses
  world.Step(0.1);
  EXPECT_EQ(input::Vibration(), (Vec2{0.5f, 0.5f}));
  world.Step(0.1);
  EXPECT_EQ(input::Vibration(), Vec2{});

  service.ViberateStart();
  // ViberateStart has no end of its own; even ten seconds later the pad shakes, until another
  // device is taken.
  world.Step(10);
  EXPECT_EQ(input::Vibration(), (Vec2{0.5f, 0.5f}));
  Frame({{"MouseLeft"}});
  EXPECT_EQ(input::Vibration(), Vec2{}) << "the player took the mouse";
  EXPECT_TRUE(application::CursorVisible());
}

TEST_F(InputServiceTest, DeveloperKeys) {
  // The result is not needed; the call makes sure that the service exists before the keys are
  // pressed.
  In::Instance();
  // Lets go in a second frame, so that the same key can be tapped again.
  const auto tap = [this](const char* key) {
    Frame({{key}});
    Frame({{key, 0}});
  };
  tap("0");
  EXPECT_TRUE(HandleInput::isPS4);
  tap("0");
  EXPECT_FALSE(HandleInput::isPS4);
  // Without allowDebug the key does nothing; the second tap, with it set, opens the display.
  tap("RightShift");
  EXPECT_FALSE(QVConfig::showDebug);
  QVConfig::setupConfig->allowDebug = true;
  tap("RightShift");
  EXPECT_TRUE(QVConfig::showDebug);

  QVConfig::setupConfig->mobileMode = true;
  const auto touch = [this](std::initializer_list<int> fingers, On kind) {
    for (const int finger : fingers) input::Send({.kind = kind, .id = finger});
    Frame();
  };
  // The fingers land in three different frames, so three of them end up on the screen without
  // switching the display.
  for (const int finger : {0, 1, 2}) touch({finger}, On::TouchDown);
  EXPECT_TRUE(QVConfig::showDebug);
  touch({0, 1, 2}, On::TouchUp);
  Frame();
  touch({0, 1, 2}, On::TouchDown);
  EXPECT_FALSE(QVConfig::showDebug) << "three fingers at once";
}

TEST_F(InputServiceTest, TouchControlsHearThatThePlayerHasNoSay) {
  struct Listener : Mediator {
    std::string heard;
    std::vector<std::string> ListNotificationInterests() const override {
      return {QVEventType::CV_TOUCH_ENABLE};
    }
    void HandleNotification(const Notification& n) override { heard += n.body.As<bool>() ? "on " : "off "; }
  };
  // A Game that was never booted is enough to carry notifications.
  Game game;
  const auto listener = std::make_shared<Listener>();
  game.RegisterMediator(listener);
  In::SetDisablePlayerInput(true);
  EXPECT_TRUE(In::DisablePlayerInput());
  QVConfig::setupConfig->mobileMode = true;
  // Input was already disabled before, and outside mobile mode that was not announced. Setting the
  // same value again still sends "off", so the call does not skip repeated values.
  In::SetDisablePlayerInput(true);
  In::SetDisablePlayerInput(false);
  EXPECT_EQ(listener->heard, "off on ");
}

TEST_F(InputServiceTest, OnePressTooManyForAScreenUsesNothingInTheRoom) {
  In::CreateInstance();
  MapMgr::MapIsValid = true;
  Frame();
  // After input is given back, things in the room stay unusable for at least 15 frames and can be
  // used after 25, which is 0.3 to 0.5 s at 0.02 s a frame. The second round shows that the wait
  // starts afresh.
  for (int lesson = 0; lesson < 2; ++lesson) {
    In::SetDisablePlayerInput(true);
    Frame();
    In::SetDisablePlayerInput(false);
    for (int frame = 0; frame < 15; ++frame) {
      Frame();
      EXPECT_FALSE(In::CanUseThings());
    }
    for (int frame = 0; frame < 10; ++frame) Frame();
    EXPECT_TRUE(In::CanUseThings());
  }
}
