// A list of any length in a scroll view, which creates only the rows in sight. It takes the place of a Grid below the
// view, and its rows are cells of the screen:
//
//   "RowList": {"pattern": "../row", "cellHeight": 64, "maxPerLine": 1}
//
//   rows->Clear();
//   for (const ItemTable* item : items) rows->Add<UIInteractiveItem>(item->name).id = item->id;
//   rows->Show([this](Object& row, UIInteractive& cell) { … });   // fills one row, when it comes in sight
//   InteractiveUIInit(rows->cells, true);
//
// The pattern is a widget without a cell of its own; its child "bgPickOn" shows the focus. A row that gains the focus
// is scrolled into sight. In touch mode rows are at least 80 high; an AdapterMobile beside the list makes them larger.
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

  std::vector<Ref<UIInteractive>> cells;  // of all rows, in sight or not

  void Clear();  // removes all rows
  // Adds a row at the end of the list, with the same place in the screen's grid of cells.
  template <class Cell = UIInteractive>
  Cell& Add(const std::string& name) {
    Cell* cell = World::Get().Create(name, &object())->template Add<Cell>();
    Place(*cell);
    return *cell;
  }
  // Shows the added rows from the first one or, with `staysThere`, from where the player has scrolled to.
  void Show(Fill fill, bool staysThere = false);

  UIInteractive* CellOf(std::uint32_t id) const;  // null when there is none

  void Reach(Object* row);  // gives a row the focus, and scrolls to it

  void OnLateUpdate() override;

 private:
  void Place(UIInteractive& cell);
  void ShowInSight();
  Object* Make(UIInteractive& cell);

  UIBase* screen_ = nullptr;
  std::vector<Ref<Object>> made_;  // by row; null for those out of sight
  Fill fill_;
  std::optional<Vec2> seen_;  // position of the view when the rows were last shown
};

// Scrolls the view around a part until the whole part is visible.
void ScrollToShow(const Object& part);

}  // namespace QV
