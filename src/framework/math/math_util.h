// Compares, rounds, packs and formats numbers, vectors and directions.
//
// Conversions to whole numbers drop the fraction and clamp to the range of a 32-bit integer.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/math/vector.h"
#include "framework/names.h"

namespace QVFw::MathUtil {

inline constexpr float FLOAT_EPSILON = 0.00001f;
inline constexpr float GRAVITY = 9.81f;
inline constexpr float _invInter = 128 / kPi;    // steps per radian, with 256 steps in a full turn
extern const std::array<float, 256> _cos, _sin;  // of each of these steps

// --- Comparing and rounding
bool FloatEqual(float f0, float f1);  // within 0.01
bool FloatEqual(float f0, float f1, float epsilon);
bool IsIntegerValue(float f);       // whole, or less than 0.001 beyond, away from zero
int Ceil(float f), Floor(float f);  // values for which IsIntegerValue is true are truncated
int FloatToInt(float f);
int RoundToInt(float input);  // halves upward; negative numbers toward zero

template <class T>
void ClampFloor(T& val, const T& min) {
  if (val < min) val = min;
}
template <class T>
void ClampRoof(T& val, const T& max) {
  if (max < val) val = max;
}
template <class T>
void Clamp(T& val, const T& min, const T& max) {
  if (val < min)
    val = min;
  else
    ClampRoof(val, max);
}

// --- Fixed-point numbers: 16.16 bits, 8.8 bits, or four decimals
std::int32_t FloatToFix16(float x);
inline float Fix16ToFloat(std::int32_t x) { return static_cast<float>(x) / 65536; }
std::int16_t FloatToFix8(float x);
inline float Fix8ToFloat(std::int16_t x) { return static_cast<float>(x) / 256; }
inline float ConvertToFloat(std::int32_t num) { return static_cast<float>(num) * 0.0001f; }
std::int32_t ConvertToInt32(float num);

// --- Units
inline float DegreeToRadian(float degree) { return degree * 0.01745329f; }
inline float RadianToDegree(float radian) { return radian * 57.29578f; }
inline std::int64_t DateToMillisecond(std::int32_t date) { return date * std::int64_t{86'400'000}; }  // days
std::int32_t MillisecondToHour(std::int64_t millisecond);
int HexChar2Int(char c);  // 0 for anything but a digit

// --- Vectors. …H and directions by angle lie in the horizontal plane of x and z.
float MaxMumber(Vec3 vec), MinMumber(Vec3 vec);
inline float Magnitude(Vec3 vec) { return vec.Length(); }
inline float SqrMagnitude(Vec3 vec) { return vec.SquaredLength(); }
inline float MagnitudeH(Vec3 vec) { return Vec2{vec.x, vec.z}.Length(); }
inline float SqrMagnitudeH(Vec3 vec) { return Vec2{vec.x, vec.z}.SquaredLength(); }
float Normalize(Vec3& vec);      // returns the old length; 0 leaves the vector unchanged
void Snap(Vec3& vec);            // aligns a unit vector with an axis it almost points along
Vec3 DirToVector3(float angle);  // degrees; to six decimals
float Vector3ToDir(Vec3 dir);    // -180..180
Vec3 GetBetweenPoint(Vec3 start, Vec3 end, float percent);  // 0..1 of the way, or beyond
float SymmetricRandom();                                    // -1..1

// Converts positions between the screen, whose y counts from below, and developer panels, whose y counts from above.
Vec3 MousePosToGUIPos(Vec3 pos);
Vec2 ScreenPosToGUI(Vec2 pos);
inline Vec2 GUIPosToScreen(Vec2 pos) { return ScreenPosToGUI(pos); }

// --- Texts. Missing or invalid numbers read as 0.
std::string Vector2ToString(Vec2 vec);  // "1,2.5"
std::string Vector3ToString(Vec3 vec);
std::string QuatToString(const Quat& quat);
std::string ColorToString(const Color& col);  // "(1,0.5,0,1)"
Color StringToColor(std::string_view value);
Vec2 ToVector2(std::string_view str, char separator = ',');
Vec3 ToVector3(std::string_view str, char separator = ',');
Quat ToQuaternion(std::string_view str);
Vec3 GetVec3ByString(std::string p_sVec3);  // "(1, 2, 3)"; zero unless there are three

// For text fields: returns the digits at the beginning of the text, clamped to the limits.
std::string LimitNumberString(std::string_view src, int MinNum, int MaxNum);
// For text fields: returns the beginning of the text. Chinese characters count as 2; the last one may exceed
// the limit.
std::string LimitStringByByte(std::string_view src, int MaxBytes);

// --- Directions packed into one byte, or with their height into two
std::uint8_t CompressDirH(float x, float z);
Vec3 DecompressDirH(std::uint8_t byDir);
std::uint16_t CompressDir(Vec3 dir);  // of length 1
Vec3 DecompressDir(std::uint16_t sdir);

}  // namespace QVFw::MathUtil
