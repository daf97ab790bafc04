/*
 * Shares the touches in the stick's area between the stick and the controls it overlaps. Follow
 * decides at the press and remembers the finger, so later contacts reach the same receiver
 * wherever the finger moves. Taps take a separate path through TapWorld.
 */
#include "app/input/touch_joystick_move.h"

#include "enemies/enemy_service.h"
#include "engine/ui/screen_root.h"

namespace QV {

void TouchJoystickMove::OnCreate() {
  Listen(this, PointerEvent::Click, &TouchJoystickMove::TapWorld);
  if (joystick) defaultPosition = joystick->object().localPosition();
}

void TouchJoystickMove::SetTouchJoystickPos(Vec2 nowTouchPos) {
  if (const ScreenRoot* screens = ScreenRoot::Get(); screens && joystick)
    joystick->object().SetPosition(screens->FromPixel(nowTouchPos));
}

void TouchJoystickMove::DefaulTouchJoystickPos() {
  if (joystick) joystick->object().SetLocalPosition(defaultPosition);
}

void TouchJoystickMove::Follow(const Contact& contact) {
  if (contact.pressed) {
    // Other controls come first, even while no finger holds the stick.
    if (PointerTarget* other = OtherControlAt(contact.pixel)) {
      otherPresses_[contact.id] = other;
      other->Send(PointerEvent::Press);
    } else if (!stickFinger_) {
      stickFinger_ = contact.id;
      SetTouchJoystickPos(contact.pixel);
    }
  }
  if (contact.released)
    if (const auto other = otherPresses_.extract(contact.id); other && other.mapped())
      other.mapped()->Send(PointerEvent::Release);
  // Without a stick finger this returns too, because an empty optional equals no id.
  if (stickFinger_ != contact.id) return;
  // Frees the stick and moves it back first; the stick still gets this last contact and so learns
  // of the release.
  if (contact.released) OnDisable();
  if (joystick) joystick->Follow(contact);
}

// A tap does not move a character: it goes to the door's icon, the person or the enemy under the stick's area.
void TouchJoystickMove::TapWorld() {
  const Vec2 pixel = pointers::Current().pixel;
  // Keeps a tap on a screen control from also reaching the world behind it.
  if (OtherControlAt(pixel)) return;
  for (PointerTarget* target : pointers::At(pixel))
    if (!target->object().InParents<ScreenRoot>()) return target->Send(PointerEvent::Click);
  EnemyService::Instance()->Touch(pixel);
}

void TouchJoystickMove::OnDisable() {
  stickFinger_.reset();
  DefaulTouchJoystickPos();
}

// Ignores targets in the world, such as characters.
PointerTarget* TouchJoystickMove::OtherControlAt(Vec2 pixel) const {
  for (PointerTarget* target : pointers::At(pixel)) {
    const Object& other = target->object();
    // The area and the stick can lie under the finger themselves; counting them would keep the
    // finger from claiming the stick.
    const bool own = &other == &object() || (joystick && &other == &joystick->object());
    if (!own && other.InParents<ScreenRoot>()) return target;
  }
  return nullptr;
}

}  // namespace QV
