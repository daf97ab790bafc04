/*
 * Tests whether a target lies in a rectangle ahead of an object, and shows a rectangle as it does
 * so. Drawing goes through CreateMesh, which makes its object on first use and later only replaces
 * the outline.
 */
#include "framework/geometry/range.h"

#include "engine/core/world.h"
#include "engine/graphics/mesh_renderer.h"

namespace QV {

Object* Range::CreateMesh(const std::vector<Vec3>& vertices) {
  if (!go) {
    go = NewObject("AttackRange");
    go->SetPosition({0, 0.1f, 0.5f});
    go->Add<MeshRenderer>()->color = {1, 0, 0, 1};
  }
  go->Get<MeshRenderer>()->SetFan(vertices);
  return go.get();
}

void Rectangle::ToDrawRectangleSolid(const Object* t, Vec3 bottomMiddle, float length, float width) {
  PATCHABLE(Rectangle::ToDrawRectangleSolid, t, bottomMiddle, length, width);
  const Vec3 side = t->right() * width, ahead = t->up() * length;
  std::vector<Vec3> corners{bottomMiddle - side, bottomMiddle - side + ahead, bottomMiddle + side + ahead,
                            bottomMiddle + side};
  // Flattens the outline to the object's depth, whatever z bottomMiddle or the tilted axes bring
  // in.
  for (Vec3& corner : corners) corner.z = t->position().z;
  CreateMesh(corners);
}

bool Rectangle::IsInRange(const Object* form, const Object* Target, float length, float width) {
  PATCHABLE(Rectangle::IsInRange, form, Target, length, width);
  ToDrawRectangleSolid(form, form->localPosition(), length, width);
  const Vec3 way = Target->position() - form->position();
  // With up along +y, a target 2 to the right and 4 ahead has along 4 and across 2. One exactly
  // level with the object has along 0 and is out.
  const float along = Dot(way, form->up()), across = Dot(way.XY(), form->right().XY());
  return along > 0 && along <= length && std::abs(across) <= static_cast<float>(b);
}

}  // namespace QV
