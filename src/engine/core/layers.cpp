/*
 * Turns layer names into numbers from 0 to 31, their positions in one table that fills up as new
 * names are asked for.
 */
#include "engine/core/layers.h"

#include <algorithm>
#include <array>

#include "engine/core/log.h"

namespace engine {
namespace {

std::array<std::string, 32>& Names() {
  static std::array<std::string, 32> names = {"Default", "TransparentFX", "IgnoreCasts", "", "Water", "UI"};
  return names;
}

}  // namespace

int Layer(std::string_view name) {
  auto& names = Names();
  auto found = std::find(names.begin(), names.end(), name);
  if (found == names.end()) found = std::find(names.begin(), names.end(), "");
  if (found == names.end()) {
    // Such a name shares layer 0 with "Default", so LayerMask still shifts by a valid amount.
    LogOnce("There are more than 32 layers; no number is left for " + std::string(name));
    return 0;
  }
  *found = name;
  return static_cast<int>(found - names.begin());
}

}  // namespace engine
