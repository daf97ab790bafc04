#include "engine/core/random.h"

#include <random>

namespace engine {
namespace {

std::mt19937_64& Source() {
  static std::mt19937_64 source(std::random_device{}());
  return source;
}

}  // namespace

void SeedRandom(std::uint64_t seed) { Source().seed(seed); }

int Random(int from, int below) {
  if (below <= from) return from;
  const auto range = static_cast<std::uint64_t>(std::int64_t{below} - from);
  return static_cast<int>(from + static_cast<std::int64_t>(Source()() % range));
}

float Random(float from, float upTo) {
  const double k = static_cast<double>(Source()() >> 40) / ((1 << 24) - 1);
  return static_cast<float>(from + (static_cast<double>(upTo) - from) * k);
}

}  // namespace engine
