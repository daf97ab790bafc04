// Runs the story of the scene: its tasks and its missions.
#pragma once

#include <string>

#include "framework/names.h"

namespace QV {

class TrackMgr {
 public:
  static std::string MainMissionTip();  // the current main mission in a few words; empty when there is none
};

}  // namespace QV
