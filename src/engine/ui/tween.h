// Tweens animate positions, scales and opacities from one value to another.
#pragma once

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/math/curve.h"

namespace engine {

NAMED_ENUM(TweenStyle, Once, Loop, PingPong)

// Runs while it is enabled. At the end it sets exactly the end value and disables itself.
class Tween : public Component {
 public:
  float duration = 1, delay = 0;
  Curve curve;  // over 0..1, may exceed 0 and 1; empty: linear
  TweenStyle style = TweenStyle::Once;
  int group = 0;         // tells an object's tweens apart
  bool realTime = true;  // false: stops while the game is paused
  RECORD(Tween, duration, delay, curve, style, group, realTime)

  Event<> finished;  // never for Loop and PingPong
  void ResetToBeginning();
  void PlayForward() { SetEnabled(true); }  // continues from the current time

  void OnCreate() override { time_ = -delay; }
  void OnLateUpdate() override;  // late, so that its first frame shows the start value

 protected:
  virtual void Set(float k) = 0;

 private:
  void Sample();
  float time_ = 0;
};

class PositionTween : public Tween {
 public:
  Vec3 from, to;
  bool inWorld = false;  // else relative to the parent
  RECORD(PositionTween, from, to, inWorld)
  Vec3 Now() const { return inWorld ? object().position() : object().localPosition(); }

 protected:
  void Set(float k) override;
};

class ScaleTween : public Tween {
 public:
  Vec3 from{1, 1, 1}, to{1, 1, 1};
  RECORD(ScaleTween, from, to)
  Vec3 Now() const { return object().localScale(); }

 protected:
  void Set(float k) override;
};

// Animates the opacity of the object's panel or, without one, of its widget.
class AlphaTween : public Tween {
 public:
  float from = 1, to = 1;
  RECORD(AlphaTween, from, to)
  float Now() const;

 protected:
  void Set(float k) override;
};

// Starts a tween from the current value: TweenTo<PositionTween>(object, {0, 100}, 0.5f).
template <class T>
T* TweenTo(Object& object, decltype(T::to) to, float seconds) {
  T* tween = object.GetOrAdd<T>();
  tween->from = tween->Now();
  tween->to = to;
  tween->duration = seconds;
  tween->ResetToBeginning();
  tween->PlayForward();
  return tween;
}

}  // namespace engine
