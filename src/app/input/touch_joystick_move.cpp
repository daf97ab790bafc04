#include "app/input/touch_joystick_move.h"

#include "engine/core/patch.h"
#include "engine/ui/screen_root.h"

namespace QV {

REGISTER(TouchJoystickMove)

void TouchJoystickMove::OnCreate() {
  PATCHABLE(TouchJoystickMove::OnCreate);
  object().GetOrAdd<PointerTarget>();
  if (joystick) defaultPosition = joystick->object().localPosition();
}

void TouchJoystickMove::SetTouchJoystickPos(Vec2 nowTouchPos) {
  PATCHABLE(TouchJoystickMove::SetTouchJoystickPos, nowTouchPos);
  if (const ScreenRoot* screens = ScreenRoot::Get(); screens && joystick)
    joystick->object().SetPosition(screens->FromPixel(nowTouchPos));
}

void TouchJoystickMove::DefaulTouchJoystickPos() {
  PATCHABLE(TouchJoystickMove::DefaulTouchJoystickPos);
  if (joystick) joystick->object().SetLocalPosition(defaultPosition);
}

void TouchJoystickMove::Follow(const Contact& contact) {
  PATCHABLE(TouchJoystickMove::Follow, contact);
  if (contact.pressed) {
    otherControl = OtherControlAt(contact.pixel);
    hasOtherEvent = static_cast<bool>(otherControl);
    if (hasOtherEvent)
      otherControl->Send(PointerEvent::Press);
    else
      SetTouchJoystickPos(contact.pixel);
  }
  if (hasOtherEvent) {
    if (contact.released && otherControl) otherControl->Send(PointerEvent::Release);
    return;
  }
  if (contact.released) DefaulTouchJoystickPos();
  if (joystick) joystick->Follow(contact);
}

// What stands in the world, characters above all, is no control.
PointerTarget* TouchJoystickMove::OtherControlAt(Vec2 pixel) const {
  PATCHABLE(TouchJoystickMove::OtherControlAt, pixel);
  for (PointerTarget* target : pointers::At(pixel)) {
    const Object& other = target->object();
    const bool own = &other == &object() || (joystick && &other == &joystick->object());
    if (!own && other.InParents<ScreenRoot>()) return target;
  }
  return nullptr;
}

}  // namespace QV
