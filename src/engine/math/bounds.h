// An axis-aligned box in space: its centre and full size.
#pragma once

#include "engine/math/vector.h"

namespace engine {

struct Bounds {
  Vec3 center, size;
  RECORD(Bounds, center, size)

  static Bounds Between(Vec3 min, Vec3 max) { return {(min + max) / 2, max - min}; }
  Vec3 min() const { return center - size / 2; }
  Vec3 max() const { return center + size / 2; }
  bool operator==(const Bounds&) const = default;
};

}  // namespace engine
