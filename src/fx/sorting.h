// What hides what in a room. Pictures are drawn by their sorting order; rooms, and whoever is in them, count theirs from
// a base that depends on how far away the room's plane lies.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

// Puts whatever is seen below the object, pictures and particles, into one order.
void SetOrder(const Object& object, int order);
// Each keeps its place among the others.
void RaiseOrder(const Object& object, int by);

// Counts the order of its object's picture from that base.
class TextureSortingOrder : public Component {
 public:
  int startSortingOrder = 0;
  RECORD(TextureSortingOrder, startSortingOrder)
  void OnStart() override;
};

// Of things with the same order, those that stand lower on the screen hide the others: they come a little nearer to the
// camera. It measures from the object above, whose place is where the thing touches the ground.
class GroundDepth : public Component {
 public:
  RECORD(GroundDepth)
  void OnLateUpdate() override;
};

}  // namespace QV
