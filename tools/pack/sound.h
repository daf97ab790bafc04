// Makes sounds from a few numbers.
#pragma once

#include <string>

#include "engine/assets/described_json.h"

namespace pack {

// Returns a WAV file. SoundSource in sound.cpp lists the members of `source`. Throws an engine::DataError.
std::string MakeSound(const engine::Json& source);

}  // namespace pack
