/*
 * Checks where segments meet each other and the edges of a rectangle. The point comes back through
 * a reference, and the return value tells whether to use it.
 */
#include "framework/math/crossings.h"

using namespace QVFw::MathUtil;
using engine::Vec2;

TEST(Crossings, OfSegments) {
  Vec2 at;
  EXPECT_FALSE(CrossPoint({0, 0}, {2, 2}, {0, 2}, {2, 0}, at));  // equal and opposite slopes
  EXPECT_TRUE(CrossPoint({0, 0}, {2, 0}, {1, -1}, {1, 1}, at));
  EXPECT_EQ(at, Vec2(1, 0));
  EXPECT_FALSE(CrossPoint({0, 0}, {2, 0}, {3, -1}, {3, 1}, at));
  // A miss overwrites the (1, 0) of the previous call with zero.
  EXPECT_EQ(at, Vec2());

  float x = 0, y = 0;
  EXPECT_EQ(UE_2DIntersectSS(x, y, 0, 0, 2, 2, 0, 2, 2, 0), 1);
  EXPECT_EQ(Vec2(x, y), Vec2(1, 1));
  EXPECT_EQ(UE_2DIntersectSS(x, y, 0, 0, 2, 0, 1, -1, 1, 1), 0);
  // Parallel lines, both of slope 1, have their own result, -1.
  EXPECT_EQ(UE_2DIntersectSS(x, y, 0, 0, 2, 2, 0, 1, 2, 3), -1);
}

TEST(Crossings, WithRectangles) {
  Vec2 at;
  EXPECT_TRUE(GetNearestCrossPoint({-1, 0.5f}, {2, 0.5f}, {0, 0}, {1, 1}, at));
  EXPECT_EQ(at, Vec2(0, 0.5f));
  // Nearest means nearest to the first point: from x = 2 the edge at 1 is met first.
  EXPECT_TRUE(GetNearestCrossPoint({2, 0.5f}, {-1, 0.5f}, {0, 0}, {1, 1}, at));
  EXPECT_EQ(at, Vec2(1, 0.5f));
  // A segment wholly inside touches no edge.
  EXPECT_FALSE(GetNearestCrossPoint({0.2f, 0.5f}, {0.8f, 0.4f}, {0, 0}, {1, 1}, at));
  EXPECT_FALSE(GetNearestCrossPoint({-1, 2}, {2, 3}, {0, 0}, {1, 1}, at));
}
