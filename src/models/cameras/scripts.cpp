// Camera classes that scripts can create.
#include "engine/core/makeable.h"
#include "models/cameras/cam_ctrl_mgr.h"
#include "models/cameras/camera_actions.h"

namespace Lodra {

MAKEABLE(LDMsg)
MAKEABLE(CamCtrlMgr)
MAKEABLE(CamAnimPlay)
MAKEABLE(LDCamAnimPlay)
MAKEABLE(CameraAnimationAction)
MAKEABLE(CameraShakeAction)
MAKEABLE(LoginCamCtrl::WatchParam)

}  // namespace Lodra
