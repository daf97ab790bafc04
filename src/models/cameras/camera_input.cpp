#include "models/cameras/camera_input.h"

#include "app/host/game.h"
#include "engine/core/patch.h"
#include "engine/input/input.h"
#include "framework/event_types.h"
#include "models/cameras/cam_ctrl_mgr.h"

namespace Lodra {

void CameraInput::OnUpdate() {
  using QV::QVEventType;
  Game* game = Game::Get();
  if (!game || !CamCtrlMgr::haveInstance()) return;
  const input::Pointer& mouse = input::Pointers().front();
  if (mouse.pressed) game->SendNotification(QVEventType::CAM_ROTATE_BEGIN);
  if (mouse.held && !(mouse.moved == Vec2())) game->SendNotification(QVEventType::CAM_ROTATE, mouse.moved);
  if (mouse.released) game->SendNotification(QVEventType::CAM_ROTATE_END);
  if (const float notches = input::Wheel(); notches != 0)
    game->SendNotification(QVEventType::CAM_ZOOMING, -notches);
}

}  // namespace Lodra
