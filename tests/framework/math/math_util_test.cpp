/*
 * Pins down the exact results of the number, direction and text helpers, including their
 * tolerances and their answers to unusable input. Most cases compare one call with a fixed value;
 * the directions are also packed and unpacked over a grid of angles. Callers may depend on these
 * values, so a changed expectation means changed behaviour.
 */
#include "framework/math/math_util.h"

#include <limits>

using namespace QVFw;
using namespace QVFw::MathUtil;

TEST(MathUtil, ComparesAndRounds) {
  EXPECT_TRUE(FloatEqual(1, 1.01f));
  EXPECT_FALSE(FloatEqual(1, 1.02f));
  EXPECT_TRUE(FloatEqual(1, 1.5f, -1));
  // Ceil forgives a small excess, so 2.0004 stays 2, but Floor does not lift 2.9999 to 3.
  EXPECT_EQ(Ceil(2.0004f), 2);
  EXPECT_EQ(Ceil(2.3f), 3);
  EXPECT_EQ(Floor(-2.3f), -3);
  EXPECT_EQ(Floor(2.9999f), 2);
  EXPECT_EQ(RoundToInt(2.5f), 3);
  EXPECT_EQ(RoundToInt(-2.5f), -1);
  EXPECT_EQ(FloatToInt(-3), -3);
  // Values beyond the range of int stop at its limit, and NaN gives 0.
  EXPECT_EQ(FloatToInt(1e20f), std::numeric_limits<int>::max());
  EXPECT_EQ(FloatToInt(std::nanf("")), 0);
}

TEST(MathUtil, PacksNumbers) {
  EXPECT_EQ(FloatToFix16(1.5f), 98304);
  EXPECT_EQ(FloatToFix16(-1.5f), -98303);
  EXPECT_EQ(Fix16ToFloat(65536), 1);
  EXPECT_EQ(FloatToFix8(0.5f), 128);
  EXPECT_EQ(Fix8ToFloat(-128), -0.5f);
  EXPECT_EQ(ConvertToInt32(ConvertToFloat(12345)), 12344);
  EXPECT_EQ(ConvertToInt32(ConvertToFloat(10000)), 10000);
  // 30 * 24 * 3,600,000 exceeds the largest 32-bit int, so the result needs 64 bits.
  EXPECT_EQ(DateToMillisecond(30), 2'592'000'000);
  EXPECT_EQ(MillisecondToHour(2'592'000'000), 720);
}

TEST(MathUtil, PacksDirections) {
  const std::pair<Vec2, int> kCases[] = {{{1, 0}, 0}, {{0, 1}, 64}, {{-1, 0}, 128}, {{0, -1}, 192}};
  // A full turn has 256 steps, so 90 degrees are 64.
  for (const auto& [direction, steps] : kCases) EXPECT_EQ(CompressDirH(direction.x, direction.y), steps);
  EXPECT_EQ(CompressDir({0, 1, 0}), 0);
  EXPECT_EQ(CompressDir({0, -1, 0}), 32768);
  for (float turn = 1; turn < 360; turn += 7)
    for (float height = -88; height < 90; height += 11) {
      const Vec2 plane = Direction(turn), up = Direction(height);
      const Vec3 direction{plane.x * up.x, up.y, plane.y * up.x};
      // A larger cosine is a smaller angle: packing may turn a direction by less than 2.1 degrees.
      EXPECT_GT(Dot(direction, DecompressDir(CompressDir(direction))), std::cos(2.1f * kDegrees));
    }
}

TEST(MathUtil, ReadsAndWritesTexts) {
  EXPECT_EQ(Vector2ToString({1, 2.5f}), "1,2.5");
  EXPECT_EQ(StringToColor(ColorToString({1, 0.5f, 0, 1})), (Color{1, 0.5f, 0, 1}));
  EXPECT_EQ(ToVector3("1;2", ';'), Vec3(1, 2, 0));
  EXPECT_EQ(GetVec3ByString("(1, 2, 3)"), Vec3(1, 2, 3));
  // Unlike ToVector3, which fills a missing part with 0, this gives up the whole vector.
  EXPECT_EQ(GetVec3ByString("1,2"), Vec3());
  EXPECT_EQ(HexChar2Int('f') + HexChar2Int('A') + HexChar2Int('x'), 25);
}

TEST(MathUtil, LimitsWhatIsWritten) {
  const struct {
    const char* text;
    int min, max;
    const char* result;
  } kCases[] = {{"123abc", 1, 100, "100"},
                {"007", 0, 10, "007"},
                {"3", 5, 10, "5"},
                {"99999999999", 0, 10, "10"},
                {"x1", 5, 10, ""}};
  // Leading digits are read and limited, but a number within the range keeps its text, as "007"
  // does. Without leading digits the result is empty.
  for (const auto& c : kCases) EXPECT_EQ(LimitNumberString(c.text, c.min, c.max), c.result);
  // The results fit a count of 2 for each Chinese character, checked after adding it: 2, 4, then 6
  // passes 5, so the third one stays. Hence even a limit of 0 leaves one character.
  EXPECT_EQ(LimitStringByByte("山坡上的", 5), "山坡上");
  EXPECT_EQ(LimitStringByByte("ab山", 0), "a");
}

TEST(MathUtil, Snaps) {
  Vec3 almost{0.999995f, 0.002f, 0}, between{0.7f, 0.7f, 0}, down{0, -1, 0};
  Snap(almost), Snap(between), Snap(down);
  EXPECT_EQ(almost, Vec3(1, 0, 0));
  EXPECT_EQ(between, Vec3(0.7f, 0.7f, 0));
  EXPECT_EQ(down, Vec3(0, -1, 0));
}
