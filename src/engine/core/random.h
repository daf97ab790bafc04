// The game's only source of random numbers. With the same seed, a run repeats itself.
#pragma once

#include <cstdint>

namespace engine {

void SeedRandom(std::uint64_t seed);
int Random(int from, int below);       // from <= result < below; from when the range is empty
float Random(float from, float upTo);  // both ends included

}  // namespace engine
