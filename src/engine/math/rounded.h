// Whole numbers from harm, life and shares.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

// The nearest one, halves to the even neighbour; what is too large for an int stays at its limit, and what is no number
// is 0.
inline int Rounded(double number) {
  using Limits = std::numeric_limits<int>;
  if (std::isnan(number)) return 0;
  return static_cast<int>(std::clamp<double>(std::nearbyint(number), Limits::min(), Limits::max()));
}

}  // namespace engine
