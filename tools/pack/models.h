// Makes the binary files of models (models/model/ld_model.h) from the number of their parts:
//
//   guard.model.json   {"skins": 2, "attachments": 1, "animations": 3, "radius": 0.4, "height": 1.8}
//   body.skin.json     [11]      the number of bones of each renderer
#pragma once

#include <string>

#include "engine/assets/described_json.h"

namespace pack {

std::string MakeModel(const engine::Json& source);  // with one skeleton, and all animations in one part
std::string MakeSkin(const engine::Json& source);

}  // namespace pack
