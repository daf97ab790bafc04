/*
 * Pins down the conventions of the box types and of Matrix3x3 with small exact numbers: what
 * counts as inside, which fields follow a change, and in which order corners and cells are stored.
 * Boxes are built, changed and asked again within a test, so the order of the lines matters there.
 * The last but one test takes its box through the transform of an object in the world.
 */
#include "framework/math/boxes.h"

#include "engine/core/world.h"
#include "framework/geometry/obb.h"

using namespace QVFw;
using namespace QVFw::MathUtil;

TEST(Boxes, KeepCornersAndMiddlesInLine) {
  AABB box({0, 0, 0}, {2, 2, 2});
  // The box from 0 to 2 grows by 1 on each side to -1 to 3. Extents are half sizes, hence 2 and
  // not 4.
  box.Extend(1);
  EXPECT_EQ(box.Mins, Vec3(-1, -1, -1));
  EXPECT_EQ(box.Extents, Vec3(2, 2, 2));
  EXPECT_TRUE(box.IsPointIn({3, 0, -1}));
  EXPECT_TRUE(box.IsAABBIn(&box));
  AABB moved = box;
  // Moves just the center and leaves Mins and Maxs alone, so the answer below shows that IsAABBIn
  // goes by Center.
  moved.Center.x += 0.5f;
  EXPECT_FALSE(box.IsAABBIn(&moved));
  EXPECT_FALSE(box.IsAABBIn(nullptr));

  box.Clear();
  box.AddVertex({5, 6, 7});
  EXPECT_EQ(box.Mins, Vec3(5, 6, 7));
  EXPECT_EQ(box.Maxs, Vec3(5, 6, 7));
  // Clear and AddVertex leave Center as it was, here at the middle of the box before.
  EXPECT_EQ(box.Center, Vec3(1, 1, 1));
  box.Build(std::vector<Vec3>());
  EXPECT_FALSE(box.IsPointIn({}));
}

TEST(Boxes, TurnedOnesHaveTheSameCorners) {
  OBB turned;
  turned.Build(AABB({0, 0, 0}, {2, 4, 6}));
  std::vector<Vec3> corners;
  std::vector<std::int16_t> lines;
  turned.GetVertices(&corners, nullptr, false);
  EXPECT_EQ(corners.at(0), Vec3(0, 4, 6));
  EXPECT_EQ(corners.at(6), Vec3(2, 0, 0));
  turned.GetVertices(nullptr, &lines, true);
  // Twelve edges with two corner indices each.
  EXPECT_EQ(lines.size(), 24u);
  EXPECT_TRUE(turned.IsPointIn({2, 4, 6}));
  AABB around;
  around.Build(turned);
  EXPECT_EQ(around.Mins, Vec3());
  EXPECT_EQ(around.Maxs, Vec3(2, 4, 6));
}

TEST(Boxes, TouchingOnesMeetButShareNothing) {
  const Bounds unit{{}, {1, 1, 1}}, beside{{1, 0, 0}, {1, 1, 1}}, half{{0.5f, 0, 0}, {1, 1, 1}};
  Bounds common;
  EXPECT_TRUE(BoundIntersect(unit, beside));
  // The boxes share just the face at x = 0.5. The overload without a result counts that as
  // meeting, the one that returns the common part does not.
  EXPECT_FALSE(BoundIntersect(unit, beside, common));
  EXPECT_TRUE(BoundIntersect(unit, half, common));
  // One spans -0.5 to 0.5 in x and the other 0 to 1, leaving 0 to 0.5 with its center at 0.25.
  EXPECT_EQ(common, (Bounds{{0.25f, 0, 0}, {0.5f, 1, 1}}));
  EXPECT_TRUE(Bound0ContainsBound1(unit, unit));
  EXPECT_FALSE(Bound0ContainsBound1(unit, half));
  EXPECT_TRUE(IsBoundsInvalide({{}, {1, 0.005f, 1}}));
  EXPECT_FALSE(IsBoundsInvalide(unit));
  EXPECT_EQ(DimensionToBound({2, 4, 6}, BoundOriginType::BOT_BOTTOM_CENTER).min(), Vec3(-1, 0, -3));
}

TEST(Boxes, MoveWithObjectsAndStopRays) {
  Object* object = NewObject("box");
  object->SetPosition({10, 0});
  object->SetAngle(90);
  const Bounds flat{{1, 0, 0}, {4, 2, 2}};
  // The quarter turn takes the center {1, 0} to {0, 1}, to which the position adds 10 in x, and
  // swaps width and height.
  const Bounds moved = TransformBounds(object, flat);
  EXPECT_NEAR(Distance(moved.center, {10, 1, 0}), 0, 1e-5f);
  EXPECT_NEAR(Distance(moved.size, {2, 4, 2}), 0, 1e-5f);
  EXPECT_NEAR(Distance(InverseTransformBounds(object, moved).size, flat.size), 0, 1e-5f);
  float distance = 0;
  EXPECT_TRUE(RaycastBound({{1, 0, -9}, {0, 0, 5}}, flat, distance));
  // From z = -9 to the near face at z = -1, in units of the world although the direction has a
  // length of 5.
  EXPECT_FLOAT_EQ(distance, 8);
  EXPECT_FALSE(RaycastBound({{1, 0, -9}, {0, 0, -5}}, flat));
  EXPECT_FALSE(RaycastBound({{1, 2, -9}, {0, 0, 5}}, flat));
}

TEST(Boxes, MatricesTakeVectorsAsRows) {
  Matrix3x3 m{1, 2, 3, 4, 5, 6, 7, 8, 9};
  EXPECT_EQ(m.GetRow(1), Vec3(4, 5, 6));
  EXPECT_EQ(m.GetColumn(1), Vec3(2, 5, 8));
  EXPECT_EQ(m * Vec3(1, 0, 0), Vec3(1, 2, 3));
  EXPECT_EQ(Vec3(1, 0, 0) * m, Vec3(1, 2, 3));
  EXPECT_EQ(m * Matrix3x3::identity, m);
  // A column of 3 runs on into the next row: cell 0 * 3 + 3 = 3 holds 4, while 2 * 3 + 3 = 9 lies
  // behind the nine cells and reads as 0.
  EXPECT_EQ(m.Get(0, 3), 4);
  EXPECT_EQ(m.Get(2, 3), 0);
  m.Transpose();
  EXPECT_EQ(m.GetRow(0), Vec3(1, 4, 7));
}
