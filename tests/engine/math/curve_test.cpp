/*
 * Checks that curves and gradients meet their keys, hold the end values outside them, and give
 * zero or the default colour without any keys.
 */
#include "engine/math/curve.h"

#include <limits>

using namespace engine;

TEST(CurveTest, GoesThroughItsKeysAndKeepsTheEnds) {
  const Curve ease = Curve::EaseInOut(2, 4);
  EXPECT_EQ(ease.At(-1), 2);
  EXPECT_EQ(ease.At(0), 2);
  EXPECT_FLOAT_EQ(ease.At(0.5f), 3);
  EXPECT_LT(ease.At(0.1f), 2.1f);  // starts at rest
  EXPECT_EQ(ease.At(9), 4);
  EXPECT_FLOAT_EQ(Curve::Linear(0, 10).At(0.3f), 3);
  EXPECT_EQ(Curve{}.At(0.5f), 0);

  const float inf = std::numeric_limits<float>::infinity();
  // An infinite tangent makes a step: the value stays 1 right up to the key at time 1.
  const Curve steps{{{0, 1, 0, inf}, {1, 5, 0, inf}, {1, 6}, {2, 6}}};
  EXPECT_EQ(steps.At(0.99f), 1);
  EXPECT_EQ(steps.At(1), 6);  // of two keys at the same time, the later one counts
}

TEST(CurveTest, BlendsColours) {
  const Gradient fade = Gradient::Between({1, 0, 0, 1}, {1, 1, 0, 0});
  // Alpha is blended like the other channels.
  EXPECT_EQ(fade.At(0.5f), (Color{1, 0.5f, 0, 0.5f}));
  EXPECT_EQ(fade.At(2), (Color{1, 1, 0, 0}));
  EXPECT_EQ(Gradient{}.At(0), Color{});
}
