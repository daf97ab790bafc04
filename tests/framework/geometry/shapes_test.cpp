/*
 * Checks the vertices of the range shapes drawn as meshes, the points of curves and ways, and the
 * corners of boxes for ray casts. The mesh test draws three shapes under one name and looks at the
 * same renderer after each, so it relies on the object being reused. Positions are compared with a
 * small tolerance, since they come from sines and cosines.
 */
#include "engine/core/world.h"
#include "engine/graphics/mesh_renderer.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/geometry/range.h"
#include "framework/geometry/ray_cast_drawer.h"

using namespace QV;

static void ExpectNear(Vec3 a, Vec3 b) { EXPECT_NEAR(Distance(a, b), 0, 1e-5f) << a.x << " " << a.y; }

TEST(RangeMeshes, ShowWhatTheyAreToldLast) {
  Object* parent = NewObject("chart");
  Object* shown = QVGraphic::DrawMeshSector(parent, "range", {}, 2, 90, 0, {1, 0, 0, 1});
  // A reference, so it shows each later drawing, provided that the same object and renderer are
  // kept.
  const auto& mesh = *shown->Get<MeshRenderer>();
  EXPECT_EQ(mesh.vertices.size(), 102u);
  // The 90 degrees are spread evenly around the facing, from 45 down to -45, over 101 vertices
  // after the first.
  ExpectNear(mesh.vertices[1], Direction(45) * 2);
  ExpectNear(mesh.vertices.back(), Direction(-45) * 2);
  // The alpha of 1 that was passed in is replaced by 0.4.
  EXPECT_EQ(mesh.color, (Color{1, 0, 0, 0.4f}));
  EXPECT_EQ(mesh.sortingOrder, 50);

  EXPECT_EQ(QVGraphic::DrawMeshOval(parent, "range", {}, 2, 1, QVGraphic::GetColor(7)), shown);
  ExpectNear(mesh.vertices[1], {0, 1});
  // A quarter of the oval takes 25 vertices, from the top at index 1 to the right end at 26.
  ExpectNear(mesh.vertices[26], {2, 0});
  EXPECT_EQ(mesh.color, (Color{0, 1, 1, 0.4f}));

  QVGraphic::DrawMeshRectangle(parent, "range", {}, 3, 2, 90, {});
  // Turned by 90 the length of 3 runs upwards from the origin, and the width of 2 lies half on
  // each side.
  const Vec3 corners[] = {{1, 0}, {1, 3}, {-1, 3}, {-1, 0}};
  ASSERT_EQ(mesh.vertices.size(), 4u);
  for (std::size_t i = 0; i < 4; ++i) ExpectNear(mesh.vertices[i], corners[i]);
}

TEST(RangeMeshes, RectanglesLieAboveTheirObject) {
  auto* range = NewObject("range")->Add<Rectangle>();
  Object *form = NewObject("form"), *target = NewObject("target");
  EXPECT_FALSE(range->IsInRange(form, target, 4, 1));
  target->SetPosition({3, 4});
  // The target is 5 away but 4 higher, and the answer changes between lengths of 4 and 3.9, so the
  // height decides.
  EXPECT_TRUE(range->IsInRange(form, target, 4, 1));
  EXPECT_FALSE(range->IsInRange(form, target, 3.9f, 1));
}

TEST(Curves, GoFromPointToPoint) {
  const Vec3 start{0, 0}, control{1, 2}, end{2, 0};
  const auto points = QVGraphic::GetBeizerList(start, control, end, 2);
  // The list leaves out the start: 2 points stand at one half and at the end.
  ASSERT_EQ(points.size(), 2u);
  ExpectNear(points[0], {1, 1});
  ExpectNear(points[1], end);
  ExpectNear(QVGraphic::BezierInterpolation(0.5f, {start, control, end}, 3), {1, 1});
  // Uses only the 3 points there are.
  ExpectNear(QVGraphic::BezierInterpolation(0.5f, {start, control, end}, 9), {1, 1});
  // With a count of 2 the last point is ignored, and a quarter of the straight way from start to
  // control is left.
  ExpectNear(QVGraphic::BezierInterpolation(0.25f, {start, control, end}, 2), {0.25f, 0.5f});
  EXPECT_EQ(QVGraphic::DrawBezierCurves({start, control}, 1, 0.1f).size(), 1u);
  EXPECT_EQ(QVGraphic::CalcCombinationNumber(4, 2), 6u);
  EXPECT_EQ(QVGraphic::CalcCombinationNumber(5, 0), 1u);

  // The last way has no length, where dividing by it would give NaN. NaN would also fail the
  // comparisons below.
  for (const Vec3 far : {Vec3{4, 3}, Vec3{1, 1, 5}, Vec3{}}) {
    const auto way = QVGraphic::BuildMoveMatrix({}, far);
    ExpectNear(way.front(), {});
    EXPECT_NEAR(Distance(way.back(), far), 0, 0.2f);
    for (const Vec3 p : way) EXPECT_LT(p.Length(), 20);
  }
}

TEST(RayCastDrawer, Boxes) {
  // The 4 by 2 box around {1, 1} stands upright after the turn, from 0 to 2 in x and from -1 to 3
  // in y.
  const auto box = RayCastDrawer::CreateOriginalBox({1, 1}, {4, 2}, 90);
  ExpectNear(box[0], {0, -1});
  ExpectNear(box[1], {0, 3});
  ExpectNear(RayCastDrawer::CreateShiftedBox(box, {1, 0})[2], {3, 3});
  ExpectNear(RayCastDrawer::GetDistanceVector(3, {0, 9}), {0, 3});
}
