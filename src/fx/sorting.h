// The drawing order in a room. Sprites are drawn by their sorting order. In a room it counts from a base that depends
// on how far away the room's plane lies.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

// Gives one sorting order to everything that is seen below the object, sprites and particles.
void SetOrder(const Object& object, int order);
// Adds `by` to the sorting order of each of them.
void RaiseOrder(const Object& object, int by);

// Gives its object the sorting order startSortingOrder, counted from that base.
class TextureSortingOrder : public Component {
 public:
  int startSortingOrder = 0;
  RECORD(TextureSortingOrder, startSortingOrder)
  void OnStart() override;
};

// Moves things that stand lower on the screen a little nearer to the camera, so that they hide others with the same
// sorting order. The parent's place is where the thing touches the ground.
class GroundDepth : public Component {
 public:
  RECORD(GroundDepth)
  void OnLateUpdate() override;
};

}  // namespace QV
