// A range in the scene that shows itself as a red mesh.
#pragma once

#include "framework/names.h"

namespace QV {

class Range : public Component {
 public:
  RECORD(Range)

  Ref<Object> go;  // shows the mesh; null before the first one

  // Shows a mesh with that outline, its points in order. Returns the object "AttackRange" that has it.
  Object* CreateMesh(const std::vector<Vec3>& vertices);
};

class Rectangle : public Range {
 public:
  Ref<Object> rarget;
  int a = 10;
  int b = 3;  // how far IsInRange reaches to each side
  RECORD(Rectangle, rarget, a, b)

  // Shows a rectangle from bottomMiddle on in the object's up direction, with `width` to each side.
  void ToDrawRectangleSolid(const Object* t, Vec3 bottomMiddle, float length, float width);
  // True when the target is within `length` of `form` in the up direction of `form`, and within b to each
  // side. Also shows a rectangle, of the given width.
  bool IsInRange(const Object* form, const Object* Target, float length, float width);
};

}  // namespace QV
