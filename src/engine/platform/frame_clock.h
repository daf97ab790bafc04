// Decides when each frame begins, and how much time the game advances in it.
#pragma once

#include <algorithm>
#include <chrono>

namespace engine {

class FrameClock {
 public:
  using Clock = std::chrono::steady_clock;

  explicit FrameClock(Clock::time_point start) : due_(start) {}

  // Returns by how many seconds the game advances in the next frame, which begins at due(). `displayPaces`: frames wait
  // for the display. It is set to false when the display turns out to set no pace.
  double Next(Clock::time_point now, int frameRate, bool& displayPaces) {
    const auto period = std::chrono::nanoseconds(std::chrono::seconds(1)) / frameRate;
    const auto last = due_;
    const auto soonest = last + (displayPaces ? period * 9 / 10 : period);  // the display waits for the rest
    early_ = displayPaces && now < soonest ? early_ + 1 : 0;
    if (early_ > kMaxEarly) displayPaces = false;
    due_ = std::max(soonest, now);  // after a long frame, the next ones are no shorter
    const std::chrono::duration<double> passed = due_ - last;
    // A display shows the frames at even intervals, but the game wakes a little earlier or later each time. It advances
    // by a moving average, which loses no time; otherwise, everything would move in jerks.
    return average_ += (std::min(passed.count(), kMaxSeconds) - average_) / 8;
  }
  Clock::time_point due() const { return due_; }

 private:
  // Longer frames count as this long, so that the game does not jump after a hitch.
  static constexpr double kMaxSeconds = 0.1;
  // When so many frames in a row were not held up, the display sets no pace: the window is hidden, or the player has
  // switched that off in the driver.
  static constexpr int kMaxEarly = 100;
  Clock::time_point due_;
  int early_ = 0;
  double average_ = 1.0 / 60;  // seconds
};

}  // namespace engine
