// Brings the touch stick to the finger: wherever one comes down on this object's area, the stick's centre is.
// It goes home when the finger leaves.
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
  // A control that lies behind the area gets the finger instead, and the stick stays where it is. So it does for further
  // fingers while one leads it.
  void Follow(const Contact& contact) override;
  void OnDisable() override;

 protected:
  void OnCreate() override;

 private:
  PointerTarget* OtherControlAt(Vec2 pixel) const;

  Vec3 defaultPosition;
  std::optional<int> leading_;                // the finger that has the stick
  std::map<int, Ref<PointerTarget>> others_;  // what other fingers came down on
};

}  // namespace QV
