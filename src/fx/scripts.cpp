// What scripts reach of cameras and pooled effects.
#include "engine/core/reachable.h"
#include "fx/camera_black_white.h"
#include "fx/flip_service.h"
#include "fx/go_cache_service.h"
#include "fx/layer_post_effects.h"
#include "fx/scene_camera_mgr.h"
#include "fx/virtual_camera.h"
#include "player/hero/doll.h"

namespace QV {

REACHABLE(SceneCameraMgr, mainCameraTrans, virtualCameraTrans, timeStopGo, invertCameraTrans, mainCamera,
          roleCamera, fxCamera, invertCamera, virtualCamera, outlinePostEffect, shadowOnRolePostEffect, comic,
          moveType, isStop, minX, maxX, minY, maxY, MoveVect3, costTime, now, cameraZ, offsetCameraZ,
          minStretchZ, cameraQx, cameraQy, blurMovie, effectCompDic, currentOperationList)
REACHABLE(GoCacheService, dollList)
REACHABLE(FlipService, fadeScreen, uiProgress)

}  // namespace QV
