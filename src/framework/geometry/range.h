// A range in the scene that shows itself as a red mesh.
#pragma once

#include "framework/names.h"

namespace QV {

class Range : public Component {
 public:
  RECORD(Range)

  Ref<Object> go;  // shows the mesh; none before the first one

  // The outline's points in order. Gives the object "AttackRange" that shows it.
  Object* CreateMesh(const std::vector<Vec3>& vertices);
};

class Rectangle : public Range {
 public:
  Ref<Object> rarget;
  int a = 10;
  int b = 3;  // how far the range reaches to each side
  RECORD(Rectangle, rarget, a, b)

  // From there on upwards, as the object sees it; width to each side.
  void ToDrawRectangleSolid(const Object* t, Vec3 bottomMiddle, float length, float width);
  // Whether the target lies above, as form sees it. Shows the rectangle, too, which may be of another width.
  bool IsInRange(const Object* form, const Object* Target, float length, float width);
};

}  // namespace QV
