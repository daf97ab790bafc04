/*
 * Implements the number, vector, text and direction helpers on top of a few private functions.
 * Conversions to whole numbers go through Truncated, texts are read through Numbers, and packed
 * directions are looked up in two tables of 256 steps per turn. The same step size links
 * CompressDirH and CompressDir to the functions that unpack their results.
 */
#include "framework/math/math_util.h"

#include <limits>

#include "engine/core/random.h"
#include "engine/graphics/screen.h"
#include "framework/helper/text.h"

namespace QVFw::MathUtil {
namespace {

std::int32_t Truncated(double number) {
  using Limits = std::numeric_limits<std::int32_t>;
  // NaN would pass through the clamp, and converting it or a number out of range to an integer is
  // undefined. 3e9 becomes 2147483647.
  if (std::isnan(number)) return 0;
  return static_cast<std::int32_t>(std::clamp<double>(number, Limits::min(), Limits::max()));
}

// Removes the rounding noise of sine and cosine: cos(90 degrees) comes out near 6e-17 and becomes
// 0.
double SixDecimals(double number) { return std::nearbyint(number * 1e6) / 1e6; }

std::array<float, 256> Steps(double (*function)(double)) {
  std::array<float, 256> values;
  for (std::size_t i = 0; i < values.size(); ++i)
    values[i] = static_cast<float>(SixDecimals(function(2 * M_PI * static_cast<double>(i) / 256)));
  return values;
}

template <std::size_t N>
std::array<float, N> Numbers(std::string_view text, char separator) {
  // Starts with zeros, so missing parts stay 0; extra parts are ignored. "1,x" read as three
  // numbers gives 1, 0, 0.
  std::array<float, N> numbers{};
  const auto parts = QV::Split(text, separator);
  for (std::size_t i = 0; i < std::min(N, parts.size()); ++i)
    numbers[i] = QV::ParseNumber<float>(parts[i]).value_or(0);
  return numbers;
}

}  // namespace

// Filled during static initialization, so static objects in other files must not rely on them
// while being constructed.
const std::array<float, 256> _cos = Steps(std::cos), _sin = Steps(std::sin);

// --- Comparing and rounding

bool FloatEqual(float f0, float f1) { return std::abs(double{f0 - f1}) <= 0.01; }
// Strict, so with an epsilon of 0 even identical numbers are not equal. The sign of epsilon does
// not matter.
bool FloatEqual(float f0, float f1, float epsilon) { return std::abs(f0 - f1) < std::abs(epsilon); }
bool IsIntegerValue(float f) { return std::abs(f - std::trunc(f)) < 0.001f; }
// The check absorbs small excesses: 2.0005 gives 2, not 3, while 2.002 gives 3.
int Ceil(float f) { return Truncated(IsIntegerValue(f) ? f : std::ceil(f)); }
int Floor(float f) { return Truncated(IsIntegerValue(f) ? f : std::floor(f)); }
int FloatToInt(float f) { return Truncated(f); }
int RoundToInt(float input) { return Truncated(input + 0.5f + FLOAT_EPSILON); }

// --- Whole numbers and units

std::int32_t FloatToFix16(float x) { return Truncated(x * 65536 + 0.5f); }
// Expects numbers from -128 to just below 128; the 32-bit clamp does not protect the narrower
// result. 1.5 becomes 384.
std::int16_t FloatToFix8(float x) { return static_cast<std::int16_t>(Truncated(x * 256 + 0.5f)); }
std::int32_t ConvertToInt32(float num) { return Truncated(num * 10000); }
std::int32_t MillisecondToHour(std::int64_t millisecond) {
  return Truncated(static_cast<double>(millisecond / 3'600'000));
}
int HexChar2Int(char c) {
  int digit = 0;
  // Reads the single character as a range of length 1. Upper and lower case both work, and a
  // failure leaves digit at 0.
  std::from_chars(&c, &c + 1, digit, 16);
  return digit;
}

// --- Vectors

float MaxMumber(Vec3 vec) { return std::max({vec.x, vec.y, vec.z}); }
float MinMumber(Vec3 vec) { return std::min({vec.x, vec.y, vec.z}); }

float Normalize(Vec3& vec) {
  const float length = vec.Length();
  if (length > 0) vec = vec / length;
  return length;
}

void Snap(Vec3& vec) {
  constexpr float kMinPart = 0.99999f;
  for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
    // Copied first, since clearing the vector would lose the sign. In a unit vector at most one
    // part can be this large.
    const float part = vec.*axis;
    if (std::abs(part) <= kMinPart) continue;
    vec = {};
    vec.*axis = part > 0 ? 1 : -1;
    return;
  }
}

Vec3 DirToVector3(float angle) {
  const double radians = double{angle} * M_PI / 180;
  return {static_cast<float>(SixDecimals(std::cos(radians))), 0,
          static_cast<float>(SixDecimals(std::sin(radians)))};
}
float Vector3ToDir(Vec3 dir) { return RadianToDegree(std::atan2(dir.z, dir.x)); }

Vec3 GetBetweenPoint(Vec3 start, Vec3 end, float percent) { return start + (end - start) * percent; }

float SymmetricRandom() { return Random(-1.0f, 1.0f); }

Vec3 MousePosToGUIPos(Vec3 pos) { return {ScreenPosToGUI(pos.XY()), pos.z}; }
// Flipping y is its own inverse: on a screen 1080 high, 100 becomes 980 and then 100 again. That
// is why GUIPosToScreen can call this too.
Vec2 ScreenPosToGUI(Vec2 pos) { return {pos.x, ScreenSize().y - pos.y}; }

// --- Texts

std::string Vector2ToString(Vec2 vec) { return QV::FormatText("{0},{1}", {vec.x, vec.y}); }
std::string Vector3ToString(Vec3 vec) { return QV::FormatText("{0},{1},{2}", {vec.x, vec.y, vec.z}); }
std::string QuatToString(const Quat& quat) {
  return QV::FormatText("{0},{1},{2},{3}", {quat.x, quat.y, quat.z, quat.w});
}
std::string ColorToString(const Color& col) {
  return QV::FormatText("({0},{1},{2},{3})", {col.r, col.g, col.b, col.a});
}

Color StringToColor(std::string_view value) {
  if (value.size() < 2) return {0, 0, 0, 0};
  // Drops the first and last character whatever they are, so the parentheses are required:
  // "1,0.5,0,1" would read as 0, 0.5, 0, 0.
  const auto [r, g, b, a] = Numbers<4>(value.substr(1, value.size() - 2), ',');
  return {r, g, b, a};
}
Vec2 ToVector2(std::string_view str, char separator) {
  const auto [x, y] = Numbers<2>(str, separator);
  return {x, y};
}
Vec3 ToVector3(std::string_view str, char separator) {
  const auto [x, y, z] = Numbers<3>(str, separator);
  return {x, y, z};
}
Quat ToQuaternion(std::string_view str) {
  const auto [x, y, z, w] = Numbers<4>(str, ',');
  return {x, y, z, w};
}
Vec3 GetVec3ByString(std::string p_sVec3) {
  std::erase_if(p_sVec3, [](char c) { return c == '(' || c == ')'; });
  // Counts commas, not numbers: "1,,3" is accepted and gives (1, 0, 3).
  return std::count(p_sVec3.begin(), p_sVec3.end(), ',') == 2 ? ToVector3(p_sVec3) : Vec3{};
}

std::string LimitNumberString(std::string_view src, int MinNum, int MaxNum) {
  const std::string_view digits = src.substr(0, src.find_first_not_of("0123456789"));
  if (digits.empty()) return {};
  // Digits too long for an int count as the largest int.
  const int value = QV::ParseNumber<int>(digits).value_or(std::numeric_limits<int>::max());
  if (std::max(value, MinNum) > MaxNum) return std::to_string(MaxNum);
  // Within the limits the digits stay as typed, including leading zeros: "042" is kept for 10 to
  // 99, whereas "5" becomes "10" and "120" becomes "99".
  return value < MinNum ? std::to_string(MinNum) : std::string(digits);
}

std::string LimitStringByByte(std::string_view src, int MaxBytes) {
  if (src == " ") return {};
  const std::u16string letters = QV::Utf16(src);
  std::size_t length = 0;
  // The first unit is kept even when MaxBytes is 0. With a limit of 3, two Chinese characters fit:
  // the total is 2 before the second and 4 after it.
  for (int total = 0; length < letters.size() && (length == 0 || total < MaxBytes); ++length)
    total += letters[length] >= 0x4E00 && letters[length] <= 0x9FA5 ? 2 : 1;
  if (length < letters.size() && letters[length] >> 10 == 0x37) ++length;  // keeps surrogate pairs together
  return QV::Utf8(std::u16string_view(letters).substr(0, length));
}

// --- Directions

std::uint8_t CompressDirH(float x, float z) {
  // Straight along z the step is known: a quarter or three quarters of a turn. A zero vector gives
  // 192.
  if (std::abs(x) < FLOAT_EPSILON) return z > 0 ? 64 : 192;
  const float steps = std::atan2(z, x) * _invInter;
  // An angle of -50 degrees is about -35.6 steps, which becomes 220.4 and then 220. A sum rounded
  // up to 256 wraps to 0, the same direction.
  return static_cast<std::uint8_t>(static_cast<int>(steps < 0 ? steps + 256 : steps));
}
Vec3 DecompressDirH(std::uint8_t byDir) { return {_cos[byDir], 0, _sin[byDir]}; }

std::uint16_t CompressDir(Vec3 dir) {
  // Straight up or down there is no heading to store. This also keeps a y slightly beyond 1 away
  // from acos.
  if (1 - std::abs(dir.y) < FLOAT_EPSILON) return dir.y >= 0 ? 0 : 32768;
  // The high byte holds the angle from +y, 0 to 128 steps; the low byte holds the heading.
  const auto high = static_cast<std::uint8_t>(std::acos(dir.y) * _invInter);
  return static_cast<std::uint16_t>(high << 8 | CompressDirH(dir.x, dir.z));
}
Vec3 DecompressDir(std::uint16_t sdir) {
  const int low = sdir % 256, high = sdir / 256;
  // 16448 is 64 * 256 + 64: both angles are a quarter turn, which gives (0, 0, 1).
  return {_cos[low] * _sin[high], _cos[high], _sin[low] * _sin[high]};
}

}  // namespace QVFw::MathUtil
