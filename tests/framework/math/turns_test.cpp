/*
 * Checks interpolation between rotations, the easing curve and the clock-like mask. Rotations
 * about a single axis make the expected angles easy to work out by hand. The mask is turned into
 * rows of text, so that a failure shows its shape.
 */
#include "framework/math/turns.h"

#include "engine/graphics/texture.h"

using namespace QVFw::MathUtil;
using namespace engine;

// Compares component by component, so q and -q count as different although they are the same
// rotation.
static void ExpectNear(const Quat& a, const Quat& b) {
  EXPECT_NEAR(a.x, b.x, 1e-5f);
  EXPECT_NEAR(a.y, b.y, 1e-5f);
  EXPECT_NEAR(a.z, b.z, 1e-5f);
  EXPECT_NEAR(a.w, b.w, 1e-5f);
}

TEST(Turns, LeadIntoOneAnother) {
  const Quat p = Quat::Euler(10, 20, 30), q = Quat::Euler(-40, 80, 5);
  ExpectNear(Slerp(p, q, 0), p);
  ExpectNear(Slerp(p, q, 1), q);
  ExpectNear(Slerp(Quat::AboutZ(0), Quat::AboutZ(90), 0.5f), Quat::AboutZ(45));
  ExpectNear(Slerp(p, {-p.x, -p.y, -p.z, -p.w}, 0), p);
  ExpectNear(GetQuatExp(GetQuatLog(p)), p);
  // For a steady rotation, the intermediate value is the rotation itself.
  const Quat middle = GetSquadIntermediate(Quat::AboutZ(0), Quat::AboutZ(40), Quat::AboutZ(80));
  ExpectNear(middle, Quat::AboutZ(40));
  // Halfway between 40 and 80 degrees lies 60, because both inner control values equal their ends.
  ExpectNear(GetQuatSquad(0.5f, Quat::AboutZ(40), Quat::AboutZ(80), middle, Quat::AboutZ(80)),
             Quat::AboutZ(60));
}

TEST(Turns, EaseIsSmooth) {
  EXPECT_NEAR(Ease(0, 0.3f, 0.6f), 0, 1e-6f);
  EXPECT_NEAR(Ease(1, 0.3f, 0.6f), 1, 1e-6f);
  // The curve changes its formula at these borders, so the values just before and at them must
  // agree.
  for (const float k : {0.3f, 0.6f}) EXPECT_NEAR(Ease(k - 1e-4f, 0.3f, 0.6f), Ease(k, 0.3f, 0.6f), 1e-3f);
}

TEST(Turns, ClockHandsMoveFromTheTopToTheRight) {
  Texture clock(8, 8, std::vector<std::uint32_t>(64));
  const auto show = [&](float angle) {
    CalMaskTex(clock, {1, 1, 1, 1}, {0, 0, 0, 1}, angle);
    std::string rows;
    // Starts at the highest y to print the top row first, and takes every second pixel, which
    // gives four rows of four.
    for (int y = 7; y >= 0; y -= 2) {
      for (int x = 0; x < 8; x += 2) rows += clock.Pixel(x, y).r > 0 ? '#' : '.';
      rows += ' ';
    }
    return rows;
  };
  EXPECT_EQ(show(0), ".... .... .... .... ");
  EXPECT_EQ(show(90), "..## ..## .... .... ");
  EXPECT_EQ(show(180), "..## ..## ..## ..## ");
  EXPECT_EQ(show(270), "..## ..## #### #### ");
  EXPECT_EQ(show(360), "#### #### #### #### ");
}
