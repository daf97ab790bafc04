// Places widgets at the sides of the screen and in grids.
#pragma once

#include "engine/core/object.h"

namespace engine {

NAMED_ENUM(Side, BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Center)

// Keeps its object at a side of the screen, for as long as it is enabled.
class Anchor : public Component {
 public:
  Side side = Side::Center;
  Vec2 offset;  // layout units
  RECORD(Anchor, side, offset)

  void Apply();

  void OnLateUpdate() override { Apply(); }

 protected:
  void OnEnable() override { Apply(); }
};

// Arranges the children of its object in equal cells, in their order.
class Grid : public Component {
 public:
  float cellWidth = 100, cellHeight = 100;
  Vec2 spacing;           // between cells
  bool vertical = false;  // fills columns from the top; false: rows from the left
  int maxPerLine = 0;     // cells in a row or column; 0: no limit
  Vec2 pivot{0, 1};       // which point of the cells' centres is at the object's position, 0..1
  bool skipInactive = true;
  RECORD(Grid, cellWidth, cellHeight, spacing, vertical, maxPerLine, pivot, skipInactive)

  std::vector<Object*> Cells() const;  // the children that take a cell
  // Arranges the children now. Called automatically only on creation.
  void Reposition();

 protected:
  void OnCreate() override { Reposition(); }
};

// The bounding box of all visible widgets below an object, in the object's own space.
Rect ContentOf(const Object& object);

}  // namespace engine
