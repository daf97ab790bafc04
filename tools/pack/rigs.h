// Rigs may be written shorter than the game reads them:
//
//   "base": "Animation/human"    Builds on another rig. What a rig lists itself takes the place of the base's.
//   "views": 5                   The clip of a number below 100 also serves that number in the four hundreds after it,
//                                which are other directions, unless they list one of their own.
//   "aimUp": {"like": "aim", …}  A clip that lists only what differs from another one.
#pragma once

#include <string>

#include "engine/assets/described_json.h"

namespace pack {

// In full; bases are read from the content's folder.
engine::Json WholeRig(const std::string& content, engine::Json rig);

}  // namespace pack
