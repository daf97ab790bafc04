#include "world/path_engine.h"

#include <algorithm>
#include <chrono>
#include <queue>
#include <tuple>

#include "actors/role_character.h"
#include "data/config/qv_config.h"
#include "engine/core/log.h"
#include "engine/graphics/debug_lines.h"
#include "framework/geometry/qv_graphic.h"
#include "story/host/event_mgr.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kFeetHeight = 0.14f;  // height of the feet above the cell's lower edge
constexpr float kBlockRadius = 0.3f;
constexpr float kMarkRadius = 0.1f;
constexpr int kReservedCells = 1000;
constexpr int kNeighbours[][2] = {{0, 1}, {1, 0}, {-1, 0}, {0, -1}};

int CountSteps(const SVector3Int& a, const SVector3Int& b) {
  return std::abs(a.x - b.x) + std::abs(a.y - b.y);
}

std::string TextOf(const SVector3Int& cell) {
  return "(" + std::to_string(cell.x) + ", " + std::to_string(cell.y) + ")";
}

// Cells to examine: the lowest score first and, among equals, the lowest slot. A new cell reuses the slot freed last.
// This order decides between paths of equal length.
class OpenCells {
 public:
  bool empty() const { return heap_.empty(); }

  void Add(const SVector3Int& cell, int score) {
    int slot = slots_;
    if (free_.empty()) {
      ++slots_;
    } else {
      slot = free_.back();
      free_.pop_back();
    }
    heap_.push({score, slot, cell});
  }

  SVector3Int TakeShortest() {
    const Entry first = heap_.top();
    heap_.pop();
    free_.push_back(first.slot);
    return first.cell;
  }

 private:
  struct Entry {
    int score, slot;
    SVector3Int cell;
    bool operator>(const Entry& other) const {
      return std::tie(score, slot) > std::tie(other.score, other.slot);
    }
  };
  std::priority_queue<Entry, std::vector<Entry>, std::greater<>> heap_;
  std::vector<int> free_;
  int slots_ = 0;
};

}  // namespace

// --- TileGrid

SVector3Int TileGrid::WorldToCell(Vec3 world) const {
  const Vec3 local = object().ToLocal(world);
  return {static_cast<int>(std::floor(local.x / cellSize.x)),
          static_cast<int>(std::floor(local.y / cellSize.y)), 0};
}

Vec3 TileGrid::CellToWorld(const SVector3Int& cell) const {
  return object().ToWorld({cell.x * cellSize.x, cell.y * cellSize.y});
}

// --- PathEngine

TileGrid* PathEngine::Grid() {
  if (!tileGrid) tileGrid = object().FirstInChildren<TileGrid>(true);
  return tileGrid.get();
}

Vec3 PathEngine::GetCellCenterPosition(const Cell& cell) {
  const TileGrid* grid = Grid();
  return grid ? grid->CellToWorld(cell) + Vec3{0, kFeetHeight} : Vec3{};
}

bool PathEngine::GetBlock(const Cell& cell, const std::vector<std::string>& tags) {
  return QVGraphic::CastCircleBlock(nullptr, GetCellCenterPosition(cell).XY(), kBlockRadius, tags);
}

std::optional<PathEngine::Path> PathEngine::GetLinePoint(const Object* walker, Vec3 startPos, Vec3 endPos) {
  const auto begin = std::chrono::steady_clock::now();
  const TileGrid* grid = Grid();
  if (!grid) return {};
  // Event scripts take people through obstacles.
  const auto* role = walker && !AnyEventRuns() ? walker->Get<RoleCharacter>() : nullptr;
  const Cell own = grid->WorldToCell(startPos);
  startCell = role ? FirstCell(*role, own) : own;
  endCell = grid->WorldToCell(endPos);
  std::optional<Path> path;
  lastWay.clear();
  if (AStarSearchPath()) {
    path = SetPath();
    const bool skipsFirst = path->empty() ? startCell == own : !role || IsStraight(*role, path->front());
    if (!skipsFirst) path->insert(path->begin(), GetCellCenterPosition(startCell));
  }
  const auto spent = std::chrono::steady_clock::now() - begin;
  Log("寻路:" + TextOf(startCell) + "-" + TextOf(endCell) + "，点位数" +
      std::to_string(path ? path->size() : 0) + "，用时" +
      std::to_string(std::chrono::duration_cast<std::chrono::milliseconds>(spent).count()) + "ms");
  return path;
}

bool PathEngine::IsStraight(const RoleCharacter& walker, Vec3 place) const {
  return !QVGraphic::CheckMapRangeBlock(&walker, walker.object().position(), walker.PlaceFor(place));
}

// Where the search begins: in the walker's own cell or, when an obstacle covers its reference point, in the nearest free
// one that he reaches in a straight line.
PathEngine::Cell PathEngine::FirstCell(const RoleCharacter& walker, const Cell& own) {
  if (!IsBlocked(own)) return own;
  Cell first = own;
  float nearest = std::numeric_limits<float>::max();
  for (int x = -1; x <= 1; ++x) {
    for (int y = -1; y <= 1; ++y) {
      const Cell cell{own.x + x, own.y + y, 0};
      const Vec3 place = GetCellCenterPosition(cell);
      const float distance = Distance(place, walker.object().position());
      if (distance >= nearest || IsBlocked(cell) || !IsStraight(walker, place)) continue;
      first = cell;
      nearest = distance;
    }
  }
  return first;
}

// The cost of a cell is final when the cell is first reached.
bool PathEngine::AStarSearchPath() {
  reached.clear();
  reached.reserve(static_cast<std::size_t>(std::clamp(maxCellCount, 0, kReservedCells)));
  reached[startCell] = {startCell, 0};
  OpenCells open;
  open.Add(startCell, CountSteps(startCell, endCell));
  for (int expanded = 0; !open.empty() && expanded <= maxCellCount; ++expanded) {
    const Cell current = open.TakeShortest();
    if (current == endCell) break;
    const int cost = reached[current].cost + 1;
    for (const auto& [x, y] : kNeighbours) {
      const Cell next{current.x + x, current.y + y, 0};
      if (reached.contains(next) || CheckBlock(next)) continue;
      reached.insert(next, {current, cost});
      open.Add(next, cost + CountSteps(next, endCell));
    }
  }
  return reached.contains(endCell);
}

bool PathEngine::CheckBlock(const Cell& cell) {
  return cell != startCell && cell != endCell && IsBlocked(cell);
}

// The set of obstacles leaves out the cells beyond the room's boundaries.
bool PathEngine::IsBlocked(const Cell& cell) {
  MapMgr* map = GameFacade::GetMapMgr();
  return (obstacleSet && obstacleSet->contains(cell)) ||
         (map && !map->IsInRange(GetCellCenterPosition(cell)));
}

PathEngine::Path PathEngine::SetPath() {
  lastWay = {endCell};
  while (!(lastWay.back() == startCell)) lastWay.push_back(reached[lastWay.back()].from);
  std::reverse(lastWay.begin(), lastWay.end());
  if (AnyEventRuns()) lastWay = OptimizePath(lastWay);
  Path path;
  for (std::size_t i = 1; i < lastWay.size(); ++i) path.push_back(GetCellCenterPosition(lastWay[i]));
  return path;
}

// Draws the blocked cells, the cells that the last search reached, and its path, for debugging.
void PathEngine::OnUpdate() {
  if (!QVConfig::pathEnable || !Grid()) return;
  const auto mark = [&](const Cell& cell, const Color& color) {
    const Vec3 place = GetCellCenterPosition(cell), aside{kMarkRadius, 0};
    DrawDebugLine(place - aside, place + aside, color, 0);
  };
  if (obstacleSet)
    for (const Cell& cell : *obstacleSet) mark(cell, {1, 1, 1, 1});
  for (const auto& [cell, way] : reached) mark(cell, {0, 0, 1, 1});
  for (std::size_t i = 1; i < lastWay.size(); ++i)
    DrawDebugLine(GetCellCenterPosition(lastWay[i - 1]), GetCellCenterPosition(lastWay[i]), {0, 1, 0, 1}, 0);
}

// Cuts corners: through the middle after two cells in one direction and two in the other, diagonally at single
// corners.
std::vector<PathEngine::Cell> PathEngine::OptimizePath(const std::vector<Cell>& line) const {
  const auto inLine = [](const Cell& a, const Cell& b, const Cell& c, std::int32_t Cell::*axis) {
    return a.*axis == b.*axis && b.*axis == c.*axis;
  };
  std::vector<Cell> smooth;
  for (std::size_t i = 0; i < line.size(); ++i) {
    smooth.push_back(line[i]);
    if (i + 4 < line.size()) {
      const Cell *p = &line[i], &last = line[i + 4];
      const bool upThenAside = inLine(p[0], p[1], p[2], &Cell::x) && inLine(p[2], p[3], last, &Cell::y);
      const bool asideThenUp = inLine(p[0], p[1], p[2], &Cell::y) && inLine(p[2], p[3], last, &Cell::x);
      const Cell middle{(p[0].x + last.x) / 2, (p[0].y + last.y) / 2, 0};
      if ((upThenAside || asideThenUp) && reached.contains(middle)) {
        smooth.push_back(middle);
        i += 3;
        continue;
      }
    }
    if (i + 2 < line.size()) {
      const bool corner =
          std::abs(line[i].x - line[i + 2].x) == 1 && std::abs(line[i].y - line[i + 2].y) == 1;
      if (corner) ++i;
    }
  }
  return smooth;
}

}  // namespace QV
