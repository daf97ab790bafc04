#include "ui/screen/cell_grid.h"

namespace QVFw {

static int Size(const CellGrid::Cells& cells, int CellGrid::Cell::*place) {
  int last = -1;
  for (const auto& cell : cells)
    if (cell) last = std::max(last, cell.get()->*place);
  return last + 1;
}

CellGrid::CellGrid(const Cells& cells) : CellGrid(Size(cells, &Cell::x), Size(cells, &Cell::y)) {
  for (const auto& cell : cells)
    if (cell && cell->x >= 0 && cell->y >= 0) places_[cell->y * width_ + cell->x] = cell;
}

CellGrid::Cell* CellGrid::At(int x, int y) const {
  const bool inside = x >= 0 && x < width_ && y >= 0 && y < height_;
  return inside ? places_[y * width_ + x].get() : nullptr;
}

CellGrid::Cell* CellGrid::First() const {
  for (const auto& place : places_)
    if (place) return place.get();
  return nullptr;
}

void CellGrid::Clear() { places_.assign(places_.size(), nullptr); }

CellGrid::Cell* CellGrid::NextColumn(const Cell& from, int direction) const {
  for (int x = from.x + direction; x >= 0 && x < width_; x += direction)
    for (int y = from.y; y >= 0; --y)
      if (Cell* cell = At(x, y)) return cell;
  return nullptr;
}

CellGrid::Cell* CellGrid::NextRow(const Cell& from, int direction) const {
  for (int y = from.y + direction; y >= 0 && y < height_; y += direction)
    for (int x = from.x; x >= 0; --x)
      if (Cell* cell = At(x, y)) return cell;
  return nullptr;
}

}  // namespace QVFw
