// Writes out what rigs may leave to short forms:
//
//   "base": "Animation/human"    Adds everything of another rig that this one does not list itself.
//   "views": 5                   Five directions: the clip of motion 7 also plays for 107, 207, 307 and 407, unless
//                                these have clips of their own.
//   "aimUp": {"like": "aim", …}  A clip that lists only what differs from another one.
#pragma once

#include <string>

#include "engine/assets/described_json.h"

namespace pack {

// Returns the rig without short forms. Reads bases from the folder `content`.
engine::Json WholeRig(const std::string& content, engine::Json rig);

}  // namespace pack
