// Finds a way on foot round what stands in a room, from cell to cell: up, down, left and right.
#pragma once

#include <optional>
#include <vector>

#include "data/record_vectors.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

// Squares laid over a room, counted from its object's place.
class TileGrid : public Component {
 public:
  Vec2 cellSize{0.5f, 0.5f};
  RECORD(TileGrid, cellSize)

  SVector3Int WorldToCell(Vec3 world) const;        // on the ground, whatever the depth
  Vec3 CellToWorld(const SVector3Int& cell) const;  // its lower left corner
};

class PathEngine : public Component {
 public:
  using Cell = SVector3Int;
  using Cells = OrderedSet<Cell>;
  using Path = std::vector<Vec3>;
  RECORD(PathEngine)

  const Cells* obstacleSet = nullptr;  // null: nothing is in the way
  int maxCellCount = 1000;             // looks no farther

  // Without the start; nothing when there is no way. While an event script runs the corners are cut.
  std::optional<Path> GetLinePoint(const Object* walker, Vec3 startPos, Vec3 endPos);
  TileGrid* Grid();  // of the room; null without one
  Vec3 GetCellCenterPosition(const Cell& cell);
  // Whether a collider with one of the tags stands there.
  bool GetBlock(const Cell& cell, const std::vector<std::string>& tags);

  void OnUpdate() override;

 private:
  bool AStarSearchPath();
  bool CheckBlock(const Cell& cell) const;
  Path SetPath();
  std::vector<Cell> OptimizePath(const std::vector<Cell>& line) const;

  Ref<TileGrid> tileGrid;
  Cell startCell, endCell;
  struct Reached {
    Cell from;
    int cost = 0;
  };
  Dictionary<Cell, Reached> reached;
  std::vector<Cell> lastWay;  // with both ends
};

}  // namespace QV
