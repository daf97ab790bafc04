// Where widgets stand: held to the sides of the screen, and set in rows.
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

// Sets the children of its object in equal cells, in their order.
class Grid : public Component {
 public:
  float cellWidth = 100, cellHeight = 100;
  Vec2 spacing;           // between cells
  bool vertical = false;  // fills columns, each from above; else rows, each from the left
  int maxPerLine = 0;     // of a row or column; 0: all in one
  Vec2 pivot{0, 1};       // the point of the cells' centres that stands on the object's position, 0..1
  bool skipInactive = true;
  RECORD(Grid, cellWidth, cellHeight, spacing, vertical, maxPerLine, pivot, skipInactive)

  std::vector<Object*> Cells() const;  // the children that have a place
  // Takes effect at once. The first time it happens by itself.
  void Reposition();

 protected:
  void OnCreate() override { Reposition(); }
};

// The smallest rectangle around everything that is seen below an object, in the object's own space.
Rect ContentOf(const Object& object);

}  // namespace engine
