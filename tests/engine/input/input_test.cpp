/*
 * Checks how events become the state that a game reads frame by frame. Send() and Translate() only
 * hand events in; World::Step() applies them, and then Held(), Pressed(), Released(), Axis(),
 * Pointers() and Touches() answer for that frame. Changes that contradict each other within one
 * frame are spread over the next frames, so a short tap is still seen. The tests therefore
 * alternate between sending and calling Frame(), and what they check depends on which events went
 * in before which frame.
 */
#include "engine/input/input.h"

#include <SDL.h>

#include "engine/assets/assets.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/input/devices.h"

using namespace engine;
using On = InputEvent::Kind;

// Input state outlives a single test, so it is reset before and after each one.
class Input : public testing::Test {
 protected:
  void SetUp() override { input::Reset(); }
  void TearDown() override { input::Reset(); }
  static void Frame() { World::Get().Step(0.01); }
  // An event without a kind is a key.
  static void Key(const char* name, bool down) { input::Send({.name = name, .down = down}); }
  static void PadAxis(const char* name, float value) {
    input::Send({.kind = On::PadAxis, .name = name, .value = value});
  }
};

TEST_F(Input, EdgesLastOneFrame) {
  Key("Space", true);
  EXPECT_FALSE(input::Held("Space")) << "only the next frame sees it";
  Frame();
  EXPECT_TRUE(input::Pressed("Space") && input::Held("Space") && input::AnyPressed());
  Key("Space", true);  // a key that repeats
  Frame();
  EXPECT_TRUE(input::Held("Space"));
  EXPECT_FALSE(input::Pressed("Space") || input::AnyPressed());
  Key("Space", false);
  Frame();
  EXPECT_TRUE(input::Released("Space"));
  EXPECT_FALSE(input::Held("Space"));

  // Down and up arrive before the same frame. The first frame shows the press and the next one the
  // release.
  Key("F", true);
  Key("F", false);
  Frame();
  EXPECT_TRUE(input::Pressed("F") && input::Held("F")) << "a tap between two frames is not lost";
  Frame();
  EXPECT_TRUE(input::Released("F"));
  EXPECT_FALSE(input::Pressed("F") || input::Held("F"));
}

TEST_F(Input, TheGamesBindings) {
  std::string json;
  // The path is relative, so the test has to run in the folder that holds content.
  ASSERT_TRUE(ReadFile("content/input.json", json));
  ASSERT_TRUE(input::LoadBindings(json));

  Frame();
  // This axis runs from -1 to 1 and the Xbox one from 0 to 1, although the same trigger moves
  // both.
  EXPECT_EQ(input::Axis("PS4_RT"), -1) << "at rest, without a pad";
  EXPECT_EQ(input::Axis("Xbox_RT"), 0);
  EXPECT_FALSE(input::ButtonHeld("JoystickButton0"));

  // Just below the dead zone of the loaded bindings.
  PadAxis("LeftX", 0.19f);
  PadAxis("RightTrigger", 1);
  Key("W", true);
  Frame();
  EXPECT_EQ(input::Axis("JoystickLeft_H"), 0) << "exactly, within the dead zone";
  EXPECT_EQ(input::Axis("PS4_RT"), 1);
  EXPECT_EQ(input::Axis("KeybordLeft_V"), 1);
  PadAxis("LeftX", -1);
  Frame();
  EXPECT_EQ(input::Axis("JoystickLeft_H"), -1);

  // Button numbers differ between kinds of pads.
  for (const auto& [pad, number] :
       {std::pair("Xbox", "JoystickButton2"), std::pair("PS4", "JoystickButton0")}) {
    input::Send({.kind = On::PadAdded, .name = pad, .id = 7});
    // The same button, West, has number 2 on one pad and number 0 on the other.
    input::Send({.kind = On::PadButton, .name = "West", .id = 7, .down = true});
    Frame();
    EXPECT_TRUE(input::ButtonPressed(number)) << pad;
    // Removed while the button is still down; no release is sent for it.
    input::Send({.kind = On::PadRemoved, .id = 7});
    Frame();
    EXPECT_FALSE(input::Held("West")) << "a pad that is gone holds nothing";
  }
}

TEST_F(Input, MistakesInBindingsAreLeftOut) {
  EXPECT_FALSE(input::LoadBindings("{"));
  // Well-formed, but with an unknown key, an unknown field and a number in place of a name. The
  // result is false, and still the binding without a mistake works.
  EXPECT_FALSE(
      input::LoadBindings(R"({"deadZone": 0, "axes": {"A": {"plus": ["Spcae"]}, "B": {"plsu": ["D"]}},
                                       "buttons": {"Good": "D", "Bad": 5}})"));
  Key("D", true);
  Frame();
  EXPECT_TRUE(input::ButtonHeld("Good"));
  EXPECT_FALSE(input::ButtonHeld("Bad"));
  EXPECT_EQ(input::Axis("A"), 0);
}

TEST_F(Input, PointersAndTouches) {
  input::Send({.kind = On::PointerMove, .position = {10, 20}});
  input::Send({.kind = On::TouchDown, .id = 1, .position = {5, 5}});
  // Sent before the first frame, but held back: that frame shows the press at {5, 5}, and the next
  // one the move by {3, 0}.
  input::Send({.kind = On::TouchMove, .id = 1, .position = {8, 5}});
  Frame();
  ASSERT_EQ(input::Pointers().size(), 2u);  // the mouse is always there
  EXPECT_EQ(input::Pointers()[0].position, (Vec2{10, 20}));
  EXPECT_TRUE(input::Touches()[0].pressed);
  EXPECT_EQ(input::Touches()[0].position, (Vec2{5, 5})) << "a press is seen where it was";
  Frame();
  EXPECT_EQ(input::Touches()[0].moved, (Vec2{3, 0}));
  input::Send({.kind = On::TouchUp, .id = 1, .position = {8, 5}});
  Frame();
  // A lifted finger stays in the list for one frame, so that its release can be seen.
  EXPECT_TRUE(input::Touches()[0].released);
  Frame();
  EXPECT_TRUE(input::Touches().empty());
}

TEST_F(Input, AFingerThatChangesPlacesWithinAFrameIsSeenToLift) {
  input::Send({.kind = On::TouchDown, .id = 1, .position = {5, 5}});
  Frame();
  input::Send({.kind = On::TouchUp, .id = 1, .position = {5, 5}});
  // The same finger goes up and down before one frame. If both were applied at once, the game
  // would see a jump from 5 to 90 instead of a release and a new press.
  input::Send({.kind = On::TouchDown, .id = 1, .position = {90, 5}});
  Frame();
  EXPECT_TRUE(input::Touches()[0].released);
  EXPECT_FALSE(input::Touches()[0].pressed);
  EXPECT_EQ(input::Touches()[0].position, (Vec2{5, 5}));
  Frame();
  EXPECT_TRUE(input::Touches()[0].pressed);
  EXPECT_EQ(input::Touches()[0].position, (Vec2{90, 5}));

  input::Send({.name = "A", .down = true});
  Frame();
  input::Send({.kind = On::AllCancelled});
  // A move of a cancelled finger must not bring it back to life.
  input::Send({.kind = On::TouchMove, .id = 1, .position = {80, 5}});
  Frame();
  EXPECT_FALSE(input::Held("A") || input::Released("A"))
      << "the player has not released it: nothing is fired";
  EXPECT_TRUE(input::Touches()[0].released);
  Frame();
  EXPECT_TRUE(input::Touches().empty()) << "released until it is put down again";
}

// Each tap needs two frames, so 20 taps sent at once would keep the game busy for 40. What waits
// is cut down to two taps and the last press, for keys, mouse and touches alike.
TEST_F(Input, FastTapsDoNotPileUpOnASlowComputer) {
  const auto send = [](bool down) {
    Key("X", down);
    input::Send({.kind = On::PointerButton, .down = down});
    input::Send({.kind = down ? On::TouchDown : On::TouchUp, .id = 1});
  };
  for (int i = 0; i < 20; ++i) send(true), send(false);
  send(true);
  int keys = 0, clicks = 0, touches = 0;
  for (int i = 0; i < 20; ++i) {
    Frame();
    // Counts the frames in which the press is seen.
    keys += input::Pressed("X");
    clicks += input::Pressed("MouseLeft");
    touches += !input::Touches().empty() && input::Touches()[0].pressed;
  }
  EXPECT_EQ(std::tuple(keys, clicks, touches), std::tuple(3, 3, 3)) << "two taps, and what is held";
  EXPECT_TRUE(input::Held("X") && input::Held("MouseLeft") && input::Touches()[0].held);
  send(false);
  Frame();
  EXPECT_FALSE(input::Held("X") || input::Held("MouseLeft") || input::Touches()[0].held);
}

TEST_F(Input, OnDesktopsAFingerActsAsTheMouse) {
  input::UseFingerAsMouse(true);
  // SDL gives finger positions as 0..1 of the window, with y from the top. The engine counts from
  // the bottom, so 0.25 becomes 0.75 of the height below.
  const auto touch = [](std::uint32_t type, SDL_FingerID finger, float x) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    event.tfinger.x = x;
    event.tfinger.y = 0.25f;
    input::Translate(event);
  };
  touch(SDL_FINGERDOWN, 7, 0.5f);
  // The first finger is the mouse; a second one neither moves it nor presses it again.
  touch(SDL_FINGERDOWN, 8, 0.1f);
  input::Send({.kind = On::PointerButton, .down = true, .position = {9, 9}});  // as X11 does in full screen
  Frame();
  EXPECT_TRUE(input::Pressed("MouseLeft"));
  EXPECT_EQ(input::MousePosition(), ScreenSize() * Vec2(0.5f, 0.75f)) << "not where the second finger is";
  touch(SDL_FINGERUP, 7, 0.5f);
  Frame();
  EXPECT_TRUE(input::Released("MouseLeft"));
  // A finger that acts as the mouse is not reported as a touch as well.
  EXPECT_TRUE(input::Touches().empty());
  input::UseFingerAsMouse(false);
}

TEST_F(Input, VibrationEnds) {
  input::Vibrate(1, 1);
  // Without a pad the request is dropped, not kept for a pad that comes later.
  EXPECT_EQ(input::Vibration(), Vec2{}) << "without a pad";
  input::Send({.kind = On::PadAdded, .name = "Xbox"});
  Frame();
  input::Vibrate(0.5f, 0.25f);
  Frame();
  EXPECT_EQ(input::Vibration(), (Vec2{0.5f, 0.25f}));
  input::Send({.kind = On::PadRemoved});
  Frame();
  EXPECT_EQ(input::Vibration(), Vec2{});
}

TEST_F(Input, APadThatLiesStillStopsNobody) {
  input::LoadBindings(R"({"deadZone": 0.2, "axes": {"X": {"axis": "LeftX"}}, "buttons": {}})");
  const auto push = [](int pad, float value) {
    input::Send({.kind = On::PadAxis, .name = "LeftX", .id = pad, .value = value});
  };
  push(1, 1);
  // Comes after the full push of the other pad and must not replace it.
  push(2, 0.01f);
  Frame();
  EXPECT_EQ(input::Axis("X"), 1);
  for (const int gone : {2, 1}) {
    input::Send({.kind = On::PadRemoved, .id = gone});
    Frame();
    // Still 1 after the resting pad has gone, and 0 once the pushed one has.
    EXPECT_EQ(input::Axis("X"), gone == 2);
  }
}

TEST_F(Input, APadOfTheSystem) {
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER), 0);
  // The test has no window with the focus, and SDL would otherwise ignore the pad.
  SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
  // Static, because the callback below is a plain function pointer and cannot capture a local
  // variable.
  static int slowMotor = 0;
  SDL_VirtualJoystickDesc form{};
  form.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
  form.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
  form.naxes = SDL_CONTROLLER_AXIS_MAX;
  form.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
  form.Rumble = [](void*, std::uint16_t slow, std::uint16_t) { return slowMotor = slow, 0; };
  const int device = SDL_JoystickAttachVirtualEx(&form);
  ASSERT_GE(device, 0);
  // Hands SDL's waiting events to the engine before the step that applies them.
  const auto frame = [] {
    SDL_Event event;
    while (SDL_PollEvent(&event)) input::Translate(event);
    Frame();
  };
  frame();
  ASSERT_EQ(input::PadNames().size(), 1u);
  SDL_Joystick* pad = SDL_JoystickOpen(device);
  SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_LEFTSHOULDER, 1);
  // SDL's lowest value means up, and the engine turns the sign round.
  SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTY, -32768);
  frame();
  EXPECT_TRUE(input::Pressed("LeftShoulder"));
  input::LoadBindings(R"({"deadZone": 0.2, "axes": {"Up": {"axis": "LeftY"}}, "buttons": {}})");
  // No frame has passed since the bindings were loaded: they apply to the present state of the
  // pad.
  EXPECT_EQ(input::Axis("Up"), 1) << "up is positive";
  input::Vibrate(1, 0);
  // Full strength reaches the motor at once, as the highest 16-bit value.
  EXPECT_EQ(slowMotor, 0xFFFF);

  SDL_JoystickClose(pad);
  SDL_JoystickDetachVirtual(device);
  frame();
  EXPECT_TRUE(input::PadNames().empty());
  EXPECT_FALSE(input::Held("LeftShoulder"));
  SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}
