// Rounds damage, life and ratios to whole numbers.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

// Rounds to the nearest integer, halves to the even one. Clamps to the range of int; NaN gives 0.
inline int Rounded(double number) {
  using Limits = std::numeric_limits<int>;
  if (std::isnan(number)) return 0;
  return static_cast<int>(std::clamp<double>(std::nearbyint(number), Limits::min(), Limits::max()));
}

}  // namespace engine
