// The places of a screen's cells, and which of them lies next to which.
#pragma once

#include "ui/screen/ui_interactive.h"

namespace QVFw {

class CellGrid {
 public:
  using Cell = QV::UIInteractive;
  using Cells = std::vector<Ref<Cell>>;

  CellGrid() : CellGrid(10, 10) {}
  // As large as the cells need. When two cells have the same place, the later one gets it.
  explicit CellGrid(const Cells& cells);

  int width() const { return width_; }
  int height() const { return height_; }
  Cell* At(int x, int y) const;  // null on empty places and outside
  Cell* First() const;           // row by row; null when empty
  void Clear();                  // keeps the size

  // Returns the nearest cell in that direction (-1 or 1): in the next column or row that has one at the same place or,
  // failing that, before it. Null when there is none. Inactive cells are found, too.
  Cell* NextColumn(const Cell& from, int direction) const;
  Cell* NextRow(const Cell& from, int direction) const;

 private:
  CellGrid(int width, int height) : width_(width), height_(height), places_(width * height) {}
  int width_, height_;
  Cells places_;
};

}  // namespace QVFw
