// Sounds made from a few numbers.
#pragma once

#include <string>

#include "engine/assets/described_json.h"

namespace pack {

// A WAV file from a SoundSource, see sound.cpp. Throws an engine::DataError.
std::string MakeSound(const engine::Json& source);

}  // namespace pack
