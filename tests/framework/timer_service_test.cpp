/*
 * Checks delayed calls, loops, pauses and waiting, all driven by World::Step instead of a real
 * clock. The fixture offers a shared callback that counts into fired, and Pass advances the world
 * in frames of 0.1 seconds. Expected counts therefore follow from adding up the steps.
 */
#include "framework/timer_service.h"

using namespace QV;

struct TimerTest : testing::Test {
  World& world = World::Get();
  TimerService& service = *TimerService::Instance();
  int fired = 0;
  std::function<void()> count = [this] { ++fired; };

  void Pass(double seconds) {
    // Rounding matters: 0.3 / 0.1 is slightly below 3 in double, and cutting it off would lose a
    // frame.
    for (int frames = static_cast<int>(std::lround(seconds / 0.1)); frames > 0; --frames) world.Step(0.1);
  }
};

TEST_F(TimerTest, DelayedCallsRunOnceInGameTime) {
  service.RunDeday(1, count);
  Pass(0.9);
  EXPECT_EQ(fired, 0);
  service.GamePause(true);
  EXPECT_TRUE(TimerService::IsPause);
  Pass(5);
  service.GamePause(false);
  EXPECT_EQ(fired, 0);
  // Nine frames ran before the pause, so this tenth one completes the second; the 5 paused seconds
  // do not count.
  Pass(0.1);
  EXPECT_EQ(fired, 1);
  Pass(5);
  EXPECT_EQ(fired, 1);
}

TEST_F(TimerTest, AsksOthersWhatAPauseNeeds) {
  std::vector<bool> silent;
  TimerService::playSpeed = [] { return 2.0f; };
  TimerService::silenceEffects = [&](bool silence) { silent.push_back(silence); };
  service.GamePause(true);
  EXPECT_EQ(world.timeScale(), 0);
  service.GamePause(false);
  // Resuming takes the speed from playSpeed instead of assuming 1.
  EXPECT_EQ(world.timeScale(), 2);
  EXPECT_EQ(silent, (std::vector{true, false}));
}

TEST_F(TimerTest, CallsMadeInACallbackRunInTheSamePass) {
  service.RunDeday(0, [this] { service.RunDeday(0, count); });
  world.Step(0.1);
  EXPECT_EQ(fired, 1);
}

TEST_F(TimerTest, LoopsKeepTheirRhythm) {
  const auto timer = service.GenerateTimer(1);
  timer->tick.Add([&] {
    if (++fired == 4) service.RemoveTimer(timer);
  });
  timer->b_loop = true;
  timer->Run();
  // Fires for the time due at 1. The next is due at 2 and not at 2.7, so lateness does not add up.
  world.Step(1.7);  // late
  EXPECT_EQ(fired, 1);
  world.Step(0.4);  // due at 2
  EXPECT_EQ(fired, 2);
  world.Step(2.5);  // due at 3 and 4, but it runs only once per frame
  EXPECT_EQ(fired, 3);
  // The run due at 4 is made up here, at 4.7, and removes the timer from within its own callback.
  world.Step(0.1);
  EXPECT_EQ(fired, 4);
  Pass(5);
  EXPECT_EQ(fired, 4);
}

TEST_F(TimerTest, StoppedTimeCountsUnlessRestarted) {
  const auto continued = service.RunDeday(3, count), restarted = service.RunDeday(3, count);
  Pass(1);
  service.StopTimers();
  Pass(5);
  EXPECT_EQ(fired, 0);
  continued->Continue();
  restarted->Restart();
  // Continue counts the stopped time: 1 + 5 seconds are past 3, so it fires on the next frame.
  // Restart begins again and needs 3 more seconds.
  Pass(0.1);
  EXPECT_EQ(fired, 1);
  Pass(3);
  EXPECT_EQ(fired, 2);
}

TEST_F(TimerTest, TellsWholeSeconds) {
  const auto timer = service.GenerateTimer(2.7f);
  EXPECT_EQ(timer->RemainingTime(), 2);
  timer->Run();
  // 2.3 seconds remain and 0.4 have passed; a running timer rounds both up, to 3 and 1. Before
  // Run, 2.7 was cut to 2.
  Pass(0.4);
  EXPECT_EQ(timer->RemainingTime(), 3);
  EXPECT_EQ(timer->CurrentTime(), 1);
  // Hours appear from 3600 seconds on, and negative times read as zero.
  for (const auto& [seconds, text] : std::map<int, std::string>{{-5, "00:00"},
                                                                {0, "00:00"},
                                                                {59, "00:59"},
                                                                {61, "01:01"},
                                                                {3600, "01:00:00"},
                                                                {86399, "23:59:59"}})
    EXPECT_EQ(service.SecondsChangeInto(seconds), text);
}

TEST_F(TimerTest, AfterSkipsWhoIsGone) {
  Object* owner = NewObject("owner");
  After(0.5f, owner, count);
  After(0.5f, &service, count);
  // The call tied to the destroyed owner is dropped, so just the one tied to the service counts.
  Destroy(owner);
  Pass(1);
  EXPECT_EQ(fired, 1);
}

TEST_F(TimerTest, WaitsInFixedSteps) {
  const Running wait = service.Run(service.WaitTime(0.05f));  // 0.02, 0.04, 0.06
  world.Step(0.04);
  EXPECT_FALSE(wait.Done());
  world.Step(0.02);
  EXPECT_TRUE(wait.Done());
}
