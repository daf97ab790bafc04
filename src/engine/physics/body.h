// Makes an object, with the colliders on it and below it, one moving body.
//
// Solid colliders without a body are walls. Every fixed step pushes a dynamic body out of the walls that its
// solid circles overlap, however it got there; its other shapes pass through walls. Bodies never push one
// another. There is no gravity, and a velocity stays as it was set.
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
