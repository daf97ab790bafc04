// What is heard in a room besides its music.
#pragma once

#include <cstdint>

#include "data/enums/maps.h"

namespace QV {

std::uint32_t SoundByNight(EGameMap map);  // waves or crickets; 0: none, as by day

}  // namespace QV
