// Vertices, drawing order and clipping of everything that is drawn.
#pragma once

#include <tuple>

#include "engine/math/vector.h"

namespace engine {

struct Vertex {
  Vec3 position;  // in the world
  Vec2 uv{};
  std::uint32_t color = 0xFFFFFFFF;  // Color::Packed
};

struct DrawOrder {
  int layer = 0;             // sorting layer
  int order = 0;             // higher is nearer to the viewer
  float depth = 0;           // distance from the camera: farther is drawn first
  std::uint64_t serial = 0;  // age: older is drawn first
  // True when this is drawn before `other`. Equal items are drawn in the order they were added.
  bool operator<(const DrawOrder& other) const {
    return std::tie(layer, order, other.depth, serial) <
           std::tie(other.layer, other.order, depth, other.serial);
  }
};

// Cuts off everything outside `area`; the picture fades out within `softness` of the edge.
struct DrawClip {
  Rect area;  // in the world
  Vec2 softness;
  bool operator==(const DrawClip&) const = default;
};

}  // namespace engine
