// Moves the touch stick to the finger: its centre goes to the point touched in this object's area, and back when the
// finger is lifted.
#pragma once

#include <map>
#include <optional>

#include "engine/ui/controls.h"
#include "framework/names.h"

namespace QV {

class TouchJoystickMove : public Component, public PointerFollower {
 public:
  Ref<TouchStick> joystick;
  RECORD(TouchJoystickMove, joystick)

  void SetTouchJoystickPos(Vec2 nowTouchPos);  // pixels
  void DefaulTouchJoystickPos();
  // A touch on a control behind the area goes to that control, and does not move the stick. Nor do further fingers.
  void Follow(const Contact& contact) override;
  void OnDisable() override;

 protected:
  void OnCreate() override;

 private:
  void TapWorld();
  PointerTarget* OtherControlAt(Vec2 pixel) const;

  Vec3 defaultPosition;
  std::optional<int> stickFinger_;                  // the finger that moves the stick
  std::map<int, Ref<PointerTarget>> otherPresses_;  // controls pressed by other fingers
};

}  // namespace QV
