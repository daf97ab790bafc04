/*
 * Shows sectors, rectangles and ovals as flat meshes on named child objects. The Draw functions
 * compute the points and hand them to Show, where GetMeshGo finds or creates the child and
 * UpdateMesh fills it; drawing again under a name the parent already has reuses that child.
 * DrawCircle is separate and uses debug lines.
 */
#include "engine/core/world.h"
#include "engine/graphics/debug_lines.h"
#include "engine/graphics/mesh_renderer.h"
#include "framework/geometry/map_plane.h"
#include "framework/geometry/qv_graphic.h"

namespace QV {
namespace {

constexpr float kAlpha = 0.4f;
// Both ends of the rim are included, so 101 points make 100 segments, 3.6 degrees each for a full
// turn.
constexpr int kRimPoints = 101;
constexpr Color kPalette[] = {
    {0, 0, 1, 1}, {1, 0.92156863f, 0.015686275f, 1}, {0, 1, 1, 1}, {1, 0, 1, 1}, {0.5f, 0.5f, 0.5f, 1}};

// The centre, then the rim: at(0) to at(1).
template <class At>
std::vector<Vec3> Fan(Vec3 center, At at) {
  std::vector<Vec3> points{center};
  for (int i = 0; i < kRimPoints; ++i)
    points.push_back(center + at(static_cast<float>(i) / (kRimPoints - 1)));
  return points;
}

Object* Show(Object* parent, const std::string& name, const std::vector<Vec3>& points, const Color& color) {
  Object* mesh = QVGraphic::GetMeshGo(parent, name);
  QVGraphic::UpdateMesh(points, mesh, color);
  return mesh;
}

}  // namespace

Object* QVGraphic::GetMeshGo(Object* parent, const std::string& meshGoName) {
  // Without a parent nothing is looked up, and each call makes a new object.
  if (Object* found = parent ? parent->Find(meshGoName) : nullptr) return found;
  Object* made = NewObject(meshGoName, parent);
  // Set at creation only, from the mapZ of that moment.
  made->Add<MeshRenderer>()->sortingOrder = MapPlane::Order(50);
  return made;
}

void QVGraphic::UpdateMesh(const std::vector<Vec3>& vertices, Object* meshGo, const Color& color) {
  PATCHABLE_STATIC(QVGraphic::UpdateMesh, vertices, meshGo, color);
  // Accepts objects that have no renderer yet, not just those from GetMeshGo.
  auto* mesh = meshGo->GetOrAdd<MeshRenderer>();
  mesh->SetFan(vertices);
  mesh->color = color.WithAlpha(kAlpha);
}

Object* QVGraphic::DrawMeshSector(Object* parent, const std::string& meshGoName, Vec3 center, float radius,
                                  float angle, float offset, const Color& color) {
  // Runs clockwise, centred on the offset: offset 90 and angle 60 go from 120 down to 60 degrees.
  const auto rim = [&](float k) { return Direction(offset + angle * (0.5f - k)) * radius; };
  return Show(parent, meshGoName, Fan(center, rim), color);
}

Object* QVGraphic::DrawMeshRectangle(Object* parent, const std::string& meshGoName, Vec3 bottomMiddle,
                                     float length, float width, float offset, const Color& color) {
  // Here `width` is the full width: 4 reaches 2 to each side. IsRectangleRange reaches its whole
  // `width` to each side, so a mesh that matches it needs twice the value.
  const Vec3 ahead = Direction(offset) * length, side = Direction(offset + 90) * (width / 2);
  return Show(
      parent, meshGoName,
      {bottomMiddle - side, bottomMiddle - side + ahead, bottomMiddle + side + ahead, bottomMiddle + side},
      color);
}

Object* QVGraphic::DrawMeshOval(Object* parent, const std::string& meshGoName, Vec3 center, float radiusX,
                                float radiusY, const Color& color) {
  // One clockwise turn from the top, stretched per axis; k = 0.25 gives the rightmost point. The
  // last point falls on the first and closes the rim.
  const auto rim = [&](float k) { return Direction(90 - 360 * k) * Vec2{radiusX, radiusY}; };
  return Show(parent, meshGoName, Fan(center, rim), color);
}

// The cast keeps negative ids within the palette: -1 gives entry 0, and 7 gives entry 2.
Color QVGraphic::GetColor(int id) { return kPalette[static_cast<unsigned>(id) % std::size(kPalette)]; }

void QVGraphic::DrawCircle(Vec3 center, const Color& color, float Radius) {
  constexpr float kStep = 7.2f;
  for (float angle = 0; angle < 360; angle += kStep)
    DrawDebugLine(center + Direction(angle) * Radius, center + Direction(angle + kStep) * Radius, color, 0);
}

}  // namespace QV
