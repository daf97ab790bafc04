#include "story/flow/track_mgr.h"

#include "engine/core/log.h"
#include "engine/core/patch.h"

namespace QV {

std::string TrackMgr::MainMissionTip() {
  PATCHABLE_STATIC(TrackMgr::MainMissionTip);
  NotBuilt("TrackMission::nowMainMission");
  return {};
}

}  // namespace QV
