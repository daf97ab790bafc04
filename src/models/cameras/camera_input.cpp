/*
 * Turns the state of the first pointer and the wheel into camera notifications, once per update
 * and only while a manager exists.
 */
#include "models/cameras/camera_input.h"

#include "app/host/game.h"
#include "engine/core/patch.h"
#include "engine/input/input.h"
#include "framework/event_types.h"
#include "models/cameras/cam_ctrl_mgr.h"

namespace Lodra {

void CameraInput::OnUpdate() {
  using QV::QVEventType;
  if (!CamCtrlMgr::haveInstance()) return;
  const input::Pointer& mouse = input::Pointers().front();
  if (mouse.pressed) Notify(QVEventType::CAM_ROTATE_BEGIN);
  if (mouse.held && !(mouse.moved == Vec2())) Notify(QVEventType::CAM_ROTATE, mouse.moved);
  if (mouse.released) Notify(QVEventType::CAM_ROTATE_END);
  // Positive values zoom away from the target, so one notch of +1 is sent as -1.
  if (const float notches = input::Wheel(); notches != 0) Notify(QVEventType::CAM_ZOOMING, -notches);
}

}  // namespace Lodra
