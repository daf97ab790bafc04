// Targets that can be clicked, pressed, hovered and dragged. Only the frontmost target under a pointer gets
// its events: the one with the greatest panel depth, then widget depth, then the newest.
#pragma once

#include <functional>

#include "engine/core/event.h"
#include "engine/core/listed.h"
#include "engine/core/value.h"

namespace engine {

// DragOver and DragOut report a held pointer that moves onto another target and off it again. Click follows
// the Release of a finger or the left mouse button that was not dragged; where nothing can be dragged, they may
// slip a little. The second click of a double click is not told to what the first one has brought under the pointer.
NAMED_ENUM(PointerEvent, Click, Press, Release, HoverOver, HoverOut, DragOver, DragOut, DragStart, Drag,
           DragEnd, Wheel)

// Calls an operation of a component by its name, with the argument or, without one, the target's object.
struct PointerBinding {
  PointerEvent event = PointerEvent::Click;
  Ref<Component> component;
  std::string operation;
  Ref<Object> argument;
  RECORD(PointerBinding, event, component, operation, argument)
  void (*call)(Component& component, Object* argument) = nullptr;  // if set, called instead of `operation`

  void Call(Object* argument) const;  // does nothing when the component is gone
};

// Receives pointer events while it is enabled, in the rectangle of its object's widget or one of its own.
// Even without listeners it blocks the targets behind it.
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
  std::array<Event<>, static_cast<std::size_t>(PointerEvent::Wheel) + 1> events_;
};

// Calls the component's operation at every such event of its object. Adds a PointerTarget to the object when
// it has none.
template <class C>
void Listen(C* component, PointerEvent event, void (C::*operation)()) {
  component->object().template GetOrAdd<PointerTarget>()->On(event).Add(
      [self = Ref<C>(component), operation] {
        if (self) (self.get()->*operation)();
      });
}

// The state of a finger or mouse button; also of the free mouse, for its left button.
struct Contact {
  int id = -1;  // as in engine/input
  Vec2 pixel;
  Vec3 world;                              // on the plane of the target concerned
  Vec3 moved;                              // since the last frame, likewise
  bool pressed = false, released = false;  // in this frame
  bool cancelled = false;                  // released by AllCancelled: it chooses nothing
  bool dragged = false;                    // has moved away from where it was pressed
  Ref<PointerTarget> over, holder;         // the frontmost target under it, and the one it was pressed on
};

// Base of components that follow a held pointer: sliders, scroll views, sticks. The nearest one on the
// pressed target or above it gets Follow in every frame until the release. The wheel calls Turn from the
// target under the mouse upwards, until one returns true.
class PointerFollower {
 public:
  virtual ~PointerFollower() = default;
  virtual void Follow(const Contact& contact) = 0;
  // Returns false when there is nothing to move: then a pointer that slips a little clicks all the same.
  virtual bool CanMove() const { return true; }
  // Handles the wheel. Returns false to leave it to the next one above.
  virtual bool Turn(float /*wheelNotches*/) { return false; }
};

namespace pointers {

// The pointer of the event that is being handled, or else of the last one.
const Contact& Current();
// All targets under a pixel, the frontmost first. Those that the camera of the UI screens does not show are
// found through the main camera.
std::vector<PointerTarget*> At(Vec2 pixel);
PointerTarget* FrontAt(Vec2 pixel);  // null when there is none
// The target on which this finger or mouse button was pressed, until its release. Null when there is none.
PointerTarget* HeldBy(int id);
// False when this finger or mouse button was pressed on a screen or a developer panel, even if that is gone.
bool IsFree(int id);

// Handles pointers in every frame from now on, after input. Further calls do nothing.
void Start();

}  // namespace pointers
}  // namespace engine
