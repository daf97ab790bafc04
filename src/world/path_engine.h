// Finds paths around the obstacles of a room, from cell to cell in four directions.
#pragma once

#include <optional>
#include <vector>

#include "data/record_vectors.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class RoleCharacter;

// A grid of cells over the room, starting at its object's position.
class TileGrid : public Component {
 public:
  Vec2 cellSize{0.5f, 0.5f};
  RECORD(TileGrid, cellSize)

  SVector3Int WorldToCell(Vec3 world) const;        // ignores z
  Vec3 CellToWorld(const SVector3Int& cell) const;  // the cell's lower left corner
};

class PathEngine : public Component {
 public:
  using Cell = SVector3Int;
  using Cells = OrderedSet<Cell>;
  using Path = std::vector<Vec3>;
  RECORD(PathEngine)

  const Cells* obstacleSet = nullptr;  // blocked cells; null: none
  int maxCellCount = 1000;             // cells examined before the search gives up

  // Returns the path without its start; nothing when there is none. While an event script runs, the path cuts
  // corners.
  std::optional<Path> GetLinePoint(const Object* walker, Vec3 startPos, Vec3 endPos);
  TileGrid* Grid();  // the room's grid; null without one
  Vec3 GetCellCenterPosition(const Cell& cell);
  // True when a collider with one of the tags is in the cell.
  bool GetBlock(const Cell& cell, const std::vector<std::string>& tags);

  void OnUpdate() override;

 private:
  Cell FirstCell(const RoleCharacter& walker, const Cell& own);
  bool IsStraight(const RoleCharacter& walker, Vec3 place) const;
  bool AStarSearchPath();
  bool CheckBlock(const Cell& cell);
  bool IsBlocked(const Cell& cell);
  Path SetPath();
  std::vector<Cell> OptimizePath(const std::vector<Cell>& line) const;

  Ref<TileGrid> tileGrid;
  Cell startCell, endCell;
  struct Reached {
    Cell from;
    int cost = 0;
  };
  Dictionary<Cell, Reached> reached;
  std::vector<Cell> lastWay;  // start and end included
};

}  // namespace QV
