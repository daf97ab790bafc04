/*
 * Keeps a box's number in the list of each cell that it covers; Add, Move and Remove update these
 * lists through Enter and Leave.
 */
#include "engine/physics/box_grid.h"

namespace engine {

int BoxGrid::Add(Collider& collider, const b2AABB& bounds) {
  if (free_.empty()) {
    free_.push_back(static_cast<int>(boxes_.size()));
    boxes_.emplace_back();
  }
  const int box = free_.back();
  free_.pop_back();
  boxes_[box] = {bounds, &collider, Covered(bounds)};
  Enter(box);
  return box;
}

void BoxGrid::Move(int box, const b2AABB& bounds) {
  boxes_[box].bounds = bounds;
  const Cells cells = Covered(bounds);
  // Staying in the same cells leaves the lists untouched: x from 1 to 3 and from 1.5 to 3.5 both
  // cover just column 32.
  if (cells == boxes_[box].cells) return;
  // Leave finds the lists by the old cells, so it must run before they are overwritten.
  Leave(box);
  boxes_[box].cells = cells;
  Enter(box);
}

void BoxGrid::Remove(int box) {
  Leave(box);
  free_.push_back(box);
}

void BoxGrid::Enter(int box) {
  const Cells& in = boxes_[box].cells;
  for (int y = in.bottom; y <= in.top; ++y)
    for (int x = in.left; x <= in.right; ++x) cells_[y * kSide + x].push_back(box);
}

void BoxGrid::Leave(int box) {
  const Cells& in = boxes_[box].cells;
  for (int y = in.bottom; y <= in.top; ++y)
    for (int x = in.left; x <= in.right; ++x) std::erase(cells_[y * kSide + x], box);
}

}  // namespace engine
