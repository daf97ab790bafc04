// Finds colliders by region: square cells, each with a list of the bounding boxes that reach into it.
//
// In a crowd nearly everything moves and overlaps: there, a grid answers several times as fast as a tree.
#pragma once

#include <box2d/b2_collision.h>

#include <algorithm>
#include <cstdint>
#include <vector>

namespace engine {

class Collider;

class BoxGrid {
 public:
  // Returns the number of the box. Numbers of removed boxes are used again.
  int Add(Collider& collider, const b2AABB& bounds);
  void Move(int box, const b2AABB& bounds);
  void Remove(int box);

  // Visits every collider whose box overlaps the region, once.
  template <class Visit>
  void EachIn(const b2AABB& region, Visit visit) const {
    const Cells sought = Covered(region);
    for (int y = sought.bottom; y <= sought.top; ++y)
      for (int x = sought.left; x <= sought.right; ++x)
        for (const int number : cells_[y * kSide + x]) {
          const auto& [bounds, collider, cells] = boxes_[number];
          const bool isFirstCommonCell =
              x == std::max(sought.left, cells.left) && y == std::max(sought.bottom, cells.bottom);
          if (isFirstCommonCell && b2TestOverlap(bounds, region)) visit(*collider);
        }
  }

 private:
  static constexpr int kSide = 64;       // cells
  static constexpr float kCellSize = 4;  // units

  struct Cells {
    std::int8_t left, bottom, right, top;  // right and top included
    bool operator==(const Cells&) const = default;
  };
  struct Box {
    b2AABB bounds;
    Collider* collider;
    Cells cells;
  };

  // The middle of the grid is at 0, 0. Everything outside belongs to the cells at its edge.
  static Cells Covered(const b2AABB& bounds) {
    const auto cell = [](float place) {
      return static_cast<std::int8_t>(std::min(std::max(0.0f, place / kCellSize + kSide / 2), kSide - 1.0f));
    };
    return {cell(bounds.lowerBound.x), cell(bounds.lowerBound.y), cell(bounds.upperBound.x),
            cell(bounds.upperBound.y)};
  }
  void Enter(int box);
  void Leave(int box);

  std::vector<Box> boxes_;
  std::vector<int> free_;  // numbers of removed boxes
  std::vector<std::vector<int>> cells_ = std::vector<std::vector<int>>(kSide * kSide);
};

}  // namespace engine
