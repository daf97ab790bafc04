// A list of any length in a scroll view, of which only the rows that come in sight are made. It stands where a Grid
// would, below the view, and its rows are cells of the screen:
//
//   "RowList": {"pattern": "../row", "cellHeight": 64, "maxPerLine": 1}
//
//   rows->Clear();
//   for (const ItemTable* item : items) rows->Add<UIInteractiveItem>(item->name).id = item->id;
//   rows->Show([this](Object& row, UIInteractive& cell) { … });   // fills one row, when it comes in sight
//   InteractiveUIInit(rows->cells, true);
//
// The pattern is a widget without a cell of its own; its child "bgPickOn" shows the focus. A row that gains the focus
// is scrolled into sight. For fingers rows are at least 80 high.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/world.h"
#include "engine/ui/layout.h"
#include "ui/screen/ui_interactive.h"

namespace QV {

class UIBase;

class RowList : public Grid {
 public:
  using Fill = std::function<void(Object& row, UIInteractive& cell)>;

  Ref<Object> pattern;
  Ref<Object> noneTip;  // shows in place of an empty list
  RECORD(RowList, pattern, noneTip)

  std::vector<Ref<UIInteractive>> cells;  // of all rows, made or not

  void Clear();
  // The next one. It gets the next place in the list, and the same one in the screen's grid of cells.
  template <class Cell = UIInteractive>
  Cell& Add(const std::string& name) {
    Cell* cell = World::Get().Create(name, &object())->template Add<Cell>();
    Place(*cell);
    return *cell;
  }
  void Show(Fill fill);  // all that were added, from the first one on

  UIInteractive* CellOf(std::uint32_t id) const;  // null when there is none

  void Reach(Object* row);  // a row gains the focus

  void OnLateUpdate() override;

 private:
  void Place(UIInteractive& cell);
  void ShowInSight();
  Object* Make(UIInteractive& cell);

  UIBase* screen_ = nullptr;
  std::vector<Ref<Object>> made_;  // what is seen of them
  Fill fill_;
  std::optional<Vec2> seen_;  // where the view stood when the rows were last shown
};

// Scrolls the view around it so that all of it is seen.
void ScrollToShow(const Object& part);

}  // namespace QV
