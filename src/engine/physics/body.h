// Makes an object and the colliders on it and below it one moving thing.
//
// Solid colliders without a body are walls. After every fixed step a dynamic body is pushed out of the walls
// that its solid circles stand in, whether its velocity or other code brought it there; its other shapes
// pass. Bodies never push one another. There is no gravity, and a velocity stays what it was set to.
#pragma once

#include "engine/core/object.h"

namespace engine {

class Collider;
class Space;

NAMED_ENUM(BodyKind,
           Dynamic = 0,    // moves by its velocity, stopped by walls
           Kinematic = 1,  // moves by its velocity, through everything
           Static = 2)     // moves only when code moves its object

class Body final : public Component {
 public:
  BodyKind kind = BodyKind::Dynamic;
  Vec2 velocity;  // units per second
  RECORD(Body, kind, velocity)

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class Space;
  std::vector<Collider*> colliders_;
};

}  // namespace engine
