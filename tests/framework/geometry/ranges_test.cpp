/*
 * Checks the angles, ovals, sectors and strips with which QVGraphic decides whether a place is
 * within reach. Most cases sit on or right beside a limit, because whether the edge counts differs
 * from shape to shape. Angles are in degrees, with 0 along x and 90 along y.
 */
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"

using namespace QV;

TEST(Ranges, Angles) {
  // The product of this vector with itself is slightly above 1, where acos would give NaN instead
  // of 0.
  const Vec3 almostOne{1.0000001f, 0};
  EXPECT_EQ(QVGraphic::GetVectorAngle(almostOne, almostOne), 0);
  // Despite its name this returns an angle, and 90 also when both places are the same.
  EXPECT_FLOAT_EQ(QVGraphic::IsInAngle({1, 1}, {1, 5}, 0), 90);
  EXPECT_FLOAT_EQ(QVGraphic::IsInAngle({1, 1}, {1, 1}, 0), 90);
  EXPECT_FLOAT_EQ(QVGraphic::LineToStartXAngle({3, 0}, {1, 0}), 180);
  EXPECT_FLOAT_EQ(QVGraphic::LineToStartXAngle({0, 3}, {0, 1}), -90);
  EXPECT_EQ(QVGraphic::LineToStartXAngle({2, 2}, {2, 2}), 0);
  EXPECT_FLOAT_EQ(QVGraphic::JoystickAxisAngle(-1, 1), 135);
  EXPECT_EQ(QVGraphic::JoystickAxisAngle(0, 0), 0);
  const Vec3 up = QVGraphic::GetAnglePosOfDistance({1, 1, 7}, 90, 2);
  EXPECT_NEAR(Distance(up, {1, 3, 7}), 0, 1e-6f);
  EXPECT_TRUE(QVGraphic::IsInFront({0, 0}, {0.1f, 9}, 0));
  // Straight to the side, at exactly 90 degrees, is no longer in front.
  EXPECT_FALSE(QVGraphic::IsInFront({0, 0}, {0, 9}, 0));
  EXPECT_FALSE(QVGraphic::IsInFront({2, 2}, {2, 2}, 30));
}

TEST(Ranges, FlatOvals) {
  EXPECT_FLOAT_EQ(QVGraphic::GetOvalLen(3, 0), 3);
  EXPECT_FLOAT_EQ(QVGraphic::GetOvalLen(3, 90), 2);
  for (const float angle : {30.0f, 100.0f, 200.0f, -45.0f}) {
    const float steeper = QVGraphic::GetOvalAngle(angle);
    // A plain arctangent stays between -90 and 90, so for 100 and 200 the result has to be brought
    // back to the side of the given angle.
    EXPECT_LT(std::abs(steeper - angle), 90);
    EXPECT_NEAR(std::tan(steeper * kDegrees), 1.5f * std::tan(angle * kDegrees), 1e-4f);
  }
  EXPECT_TRUE(QVGraphic::IsInOval({1, 1}, {1, 1}, 2, 1));
  EXPECT_TRUE(QVGraphic::IsInOval({2.9f, 1}, {1, 1}, 2, 1));
  // The edge is outside: 3 - 1 is exactly the half width of 2.
  EXPECT_FALSE(QVGraphic::IsInOval({3, 1}, {1, 1}, 2, 1));
  EXPECT_FALSE(QVGraphic::IsInOval({1, 2}, {1, 1}, 2, 1));
  EXPECT_FALSE(QVGraphic::IsInOval({1, 1}, {1, 1}, 0, 1));
}

TEST(Ranges, SectorsAndStripsAheadOfSomebody) {
  Object* me = NewObject("me");
  me->SetPosition({1, 1});
  const auto inSector = [&](Vec3 target, float opening, float facing = 0) {
    return QVGraphic::IsInRange(me, target, 2, opening, facing);
  };
  EXPECT_TRUE(inSector({2.9f, 1}, 60));
  EXPECT_FALSE(inSector({3, 1}, 60));
  // The opening is the whole angle, so 180 reaches 90 to either side and 179 only 89.5.
  EXPECT_TRUE(inSector({1, 2}, 180));  // on the edge of the sector
  EXPECT_FALSE(inSector({1, 2}, 179));
  EXPECT_TRUE(inSector({0, 1}, 10, 180));
  EXPECT_TRUE(inSector({0, 1}, 360));
  // The flat distance is 1, but with the depth it is about 2.06 and beyond the radius of 2.
  EXPECT_FALSE(inSector({2, 1, 1.8f}, 60));  // depth counts
  // The own place counts as lying at 90 degrees, so it needs an opening of 180.
  EXPECT_TRUE(inSector({1, 1}, 180));
  EXPECT_FALSE(inSector({1, 1}, 170));

  const auto inStrip = [&](Vec3 target, float facing = 0) {
    return QVGraphic::IsRectangleRange(me, target, 3, 0.5f, facing);
  };
  // The strip reaches 0.5 to either side, with that edge included, but its start and its far end
  // at a distance of 3 are excluded.
  EXPECT_TRUE(inStrip({3, 1.5f}));
  EXPECT_FALSE(inStrip({3, 1.6f}));
  EXPECT_FALSE(inStrip({4, 1}));
  EXPECT_FALSE(inStrip({1, 1}));
  EXPECT_FALSE(inStrip({0.5f, 1}));
  EXPECT_TRUE(inStrip({1.4f, 3.9f}, 90));
}
