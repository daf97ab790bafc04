// What can be clicked, pressed, hovered and dragged. Of all targets under a pointer the one in front gets the
// events: the panel's depth decides, then that of the widget, then age.
#pragma once

#include <functional>

#include "engine/core/event.h"
#include "engine/core/listed.h"
#include "engine/core/value.h"

namespace engine {

// DragOver and DragOut tell of a held pointer that moves onto another target and off it again, wherever it
// was pressed. Click follows Release of a finger or the left mouse button when it was not dragged.
NAMED_ENUM(PointerEvent, Click, Press, Release, HoverOver, HoverOut, DragOver, DragOut, DragStart, Drag,
           DragEnd, Wheel)

// An operation, found by its name when the event comes. It gets the argument, else the target's own object.
struct PointerBinding {
  PointerEvent event = PointerEvent::Click;
  Ref<Component> component;
  std::string operation;
  Ref<Object> argument;
  RECORD(PointerBinding, event, component, operation, argument)
  void (*call)(Component& component, Object* argument) = nullptr;  // in place of the operation of that name

  void Call(Object* argument) const;  // nothing once the component has gone
};

// Takes pointers while it is enabled, on the rectangle of its object's widget or one of its own. Without any
// listener it still keeps them from what lies behind.
class PointerTarget : public Listed<PointerTarget> {
 public:
  Vec2 size;  // 0, 0: the widget's rectangle
  Vec2 offset;
  std::vector<PointerBinding> bindings;  // called in this order; the same one twice is called twice
  RECORD(PointerTarget, size, offset, bindings)

  std::function<void()> clicked;  // one handler, called after the bindings
  Event<>& On(PointerEvent event) { return events_[static_cast<std::size_t>(event)]; }

  Rect Area() const;  // in its own space
  bool Contains(Vec3 world) const;
  bool IsPressed() const;
  bool IsHovered() const;         // by the mouse
  void Send(PointerEvent event);  // as if it had happened

 private:
  std::array<Event<>, 11> events_;
};

// Calls the component's operation at every such event of its object's target, which is added when missing.
template <class C>
void Listen(C* component, PointerEvent event, void (C::*operation)()) {
  component->object().template GetOrAdd<PointerTarget>()->On(event).Add(
      [self = Ref<C>(component), operation] {
        if (self) (self.get()->*operation)();
      });
}

// A pointer that touches the screen or, for the mouse's left button, only moves over it.
struct Contact {
  int id = -1;  // as in engine/input
  Vec2 pixel;
  Vec3 world;                              // on the plane of the target it is about
  Vec3 moved;                              // since the last frame, likewise
  bool pressed = false, released = false;  // in this frame
  bool dragged = false;                    // has moved away from where it was pressed
  Ref<PointerTarget> over, holder;         // in front under it; the one it was pressed on
};

// Components that follow a pointer: sliders, scroll views, sticks. The nearest one at or above the target
// that was pressed is told in every frame until the pointer is released; the wheel finds them in the same
// way.
class PointerFollower {
 public:
  virtual ~PointerFollower() = default;
  virtual void Follow(const Contact& contact) = 0;
  virtual bool Turn(float /*wheelNotches*/) { return false; }  // false: the wheel is meant for one further up
};

namespace pointers {

// The one that an event is about, while it is handled; afterwards the last one.
const Contact& Current();
// Everything under a point of the screen, the foremost first. What the screens' camera does not see is
// touched through the main camera.
std::vector<PointerTarget*> At(Vec2 pixel);
PointerTarget* FrontAt(Vec2 pixel);  // null over the bare world

// Joins the frame, once, after the input snapshot.
void Start();

}  // namespace pointers
}  // namespace engine
