// All tables that the game loads at its start, in order.
#pragma once

#include <vector>

#include "engine/types/type.h"

namespace QV {

struct ConfigCollect {
  static const std::vector<const engine::RecordType*> CONFIG_ARRAY;
};

}  // namespace QV
