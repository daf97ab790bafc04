// The binary files of the framework's models, from how many records each has:
//
//   guard.model.json   {"skins": 2, "attachments": 1, "animations": 3, "radius": 0.4, "height": 1.8}
//   body.skin.json     [11]      the bones of each of its renderers
#pragma once

#include <string>

#include "engine/assets/described_json.h"

namespace pack {

std::string MakeModel(const engine::Json& source);  // with one skeleton, and all animations in one part
std::string MakeSkin(const engine::Json& source);

}  // namespace pack
