#include "fx/screen_edges.h"

#include "fx/scene_camera_mgr.h"

namespace QV {

void ScreenEdges::OnLateUpdate() {
  if (SceneCameraMgr* camera = GameFacade::GetCameraMgr()) camera->ShowEdges(color);
}

}  // namespace QV
