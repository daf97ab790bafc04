// The places of a screen's cells, and which of them lies next to which.
#pragma once

#include "ui/screen/ui_interactive.h"

namespace QVFw {

class CellGrid {
 public:
  using Cell = QV::UIInteractive;
  using Cells = std::vector<Ref<Cell>>;

  CellGrid() : CellGrid(10, 10) {}
  // As large as the cells need. Of two on one place the later one has it.
  explicit CellGrid(const Cells& cells);

  int width() const { return width_; }
  int height() const { return height_; }
  Cell* At(int x, int y) const;  // null on empty places and outside
  Cell* First() const;           // row by row, or null
  void Clear();                  // the size stays

  // From a cell to the nearest column or row in that direction (-1 or 1) that has one: at the same place in it
  // or, failing that, before it. Null when there is none. Inactive cells are found too.
  Cell* NextColumn(const Cell& from, int direction) const;
  Cell* NextRow(const Cell& from, int direction) const;

 private:
  CellGrid(int width, int height) : width_(width), height_(height), places_(width * height) {}
  int width_, height_;
  Cells places_;
};

}  // namespace QVFw
