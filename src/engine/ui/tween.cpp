/*
 * Runs a clock from -delay and turns it into a share of the duration, which the derived Set
 * applies to the object. A frame samples first and adds its time afterwards.
 */
#include "engine/ui/tween.h"

#include "engine/core/world.h"
#include "engine/ui/widget.h"

namespace engine {

namespace {

template <class T>
T Between(const T& from, const T& to, float k) {
  // The sum could miss the end value by a rounding error.
  return k == 1 ? to : from + (to - from) * k;
}

}  // namespace

void Tween::ResetToBeginning() {
  // Shows the value for time 0 at once, so it also stands during the delay.
  time_ = 0;
  Sample();
  time_ = -delay;
}

void Tween::Sample() {
  float k = duration > 0 ? std::max(time_, 0.0f) / duration : time_ < 0 ? 0.0f : 1.0f;
  if (style == TweenStyle::Once) k = std::min(k, 1.0f);
  if (style == TweenStyle::Loop) k -= std::floor(k);
  // PingPong folds the share back: 1.25 becomes 0.75.
  if (style == TweenStyle::PingPong) k = 1 - std::abs(std::fmod(k, 2.0f) - 1);
  Set(curve.empty() ? k : curve.At(k));
}

void Tween::OnLateUpdate() {
  if (time_ >= 0) Sample();
  if (style == TweenStyle::Once && time_ >= duration) {
    // Disabled before the event, so a listener can start the tween again.
    time_ = duration;
    SetEnabled(false);
    return finished();
  }
  // Two durations make one PingPong round trip or two Loop turns, so taking them off below causes
  // no jump.
  time_ += realTime ? World::Get().RealFrameTime() : FrameTime();
  // After some days, a growing float would no longer notice a frame's time.
  if (style != TweenStyle::Once && time_ > 2 * duration) time_ -= 2 * duration;
}

void PositionTween::Set(float k) {
  const Vec3 at = Between(from, to, k);
  inWorld ? object().SetPosition(at) : object().SetLocalPosition(at);
}

void ScaleTween::Set(float k) { object().SetLocalScale(Between(from, to, k)); }

float AlphaTween::Now() const {
  if (const auto* panel = object().Get<Panel>()) return panel->alpha;
  const auto* widget = object().Get<Widget>();
  return widget ? widget->color.a : 1;
}

void AlphaTween::Set(float k) {
  const float alpha = Between(from, to, k);
  if (auto* panel = object().Get<Panel>())
    panel->alpha = alpha;
  else if (auto* widget = object().Get<Widget>())
    widget->color.a = alpha;
}

}  // namespace engine
