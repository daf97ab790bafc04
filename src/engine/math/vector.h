// Vectors, rotations, matrices and colours. x to the right, y up, z away from the viewer; angles in degrees.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/types/type.h"

namespace engine {

inline constexpr float kPi = 3.14159265358979f;
inline constexpr float kDegrees = kPi / 180;  // degrees * kDegrees = radians

struct Vec2 {
  float x = 0, y = 0;
  RECORD(Vec2, x, y)

  Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  Vec2 operator-() const { return {-x, -y}; }
  Vec2 operator*(float k) const { return {x * k, y * k}; }
  Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  Vec2 operator/(float k) const { return {x / k, y / k}; }
  Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  Vec2& operator*=(float k) { return *this = *this * k; }
  bool operator==(const Vec2&) const = default;
  float SquaredLength() const { return x * x + y * y; }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vec2 Normalized() const;  // the zero vector when no longer than 0.00001
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  RECORD(Vec3, x, y, z)

  Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}  // NOLINT: a point of the plane is a point
  Vec2 XY() const { return {x, y}; }

  Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vec3 operator-() const { return {-x, -y, -z}; }
  Vec3 operator*(float k) const { return {x * k, y * k, z * k}; }
  Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
  Vec3 operator/(float k) const { return {x / k, y / k, z / k}; }
  Vec3& operator+=(Vec3 o) { return *this = *this + o; }
  Vec3& operator-=(Vec3 o) { return *this = *this - o; }
  Vec3& operator*=(float k) { return *this = *this * k; }
  bool operator==(const Vec3&) const = default;
  float SquaredLength() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vec3 Normalized() const;  // the zero vector when no longer than 0.00001
};

struct Vec3Int {
  std::int32_t x = 0, y = 0, z = 0;
  RECORD(Vec3Int, x, y, z)

  bool operator==(const Vec3Int&) const = default;
};

inline float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
inline Vec3 Cross(Vec3 a, Vec3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }

// k is clamped to 0..1.
template <class T>
T Lerp(T a, T b, float k) {
  return a + (b - a) * std::clamp(k, 0.0f, 1.0f);
}
float MoveToward(float from, float to, float step);
Vec3 MoveToward(Vec3 from, Vec3 to, float step);

Vec2 Direction(float degrees);          // (cos, sin)
float AngleOf(Vec2 direction);          // -180..180, counterclockwise from +x
float SignedAngle(Vec2 from, Vec2 to);  // -180..180, counterclockwise

struct Quat {
  float x = 0, y = 0, z = 0, w = 1;
  RECORD(Quat, x, y, z, w)

  // Degrees; turned about z first, then x, then y.
  static Quat Euler(float x, float y, float z);
  static Quat Euler(Vec3 degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
  static Quat AboutZ(float degrees) { return Euler(0, 0, degrees); }
  static Quat Between(Vec3 from, Vec3 to);  // the shortest turn from one direction to the other
  static Quat Look(Vec3 forward, Vec3 up = {0, 1, 0});
  Vec3 ToEuler() const;  // degrees, each within 0..360
  Quat Inverse() const { return {-x, -y, -z, w}; }
  Quat operator*(const Quat& o) const;
  Vec3 operator*(Vec3 v) const;
  bool operator==(const Quat&) const = default;
};
Quat Lerp(const Quat& a, const Quat& b, float k);  // normalised, the shorter way

// Column-major, for column vectors.
struct Mat4 {
  float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

  static Mat4 Placement(Vec3 position, const Quat& rotation, Vec3 scale);
  static Mat4 Orthographic(float halfWidth, float halfHeight, float near, float far);
  static Mat4 Perspective(float verticalDegrees, float aspect, float near, float far);
  Mat4 operator*(const Mat4& o) const;
  Vec3 Point(Vec3 p) const;    // without the perspective division
  Vec3 Project(Vec3 p) const;  // with it
  Vec3 Vector(Vec3 v) const;   // without the translation
  Vec3 Translation() const { return {m[12], m[13], m[14]}; }
  // Of a singular matrix: zero in the directions that it flattens, never infinite.
  Mat4 Inverse() const;
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  RECORD(Color, r, g, b, a)

  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  Color operator*(float k) const { return {r * k, g * k, b * k, a * k}; }
  Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
  Color operator-(const Color& o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
  bool operator==(const Color&) const = default;
  // "#RRGGBB" or "RRGGBB", with or without AA at the end; white for anything else.
  static Color Hex(std::string_view text);
  std::uint32_t Packed() const;  // bytes r, g, b, a in memory
};

// Position of the lower left corner, and size.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  RECORD(Rect, x, y, width, height)

  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  bool Contains(Vec2 p) const { return p.x >= x && p.x <= x + width && p.y >= y && p.y <= y + height; }
  bool operator==(const Rect&) const = default;
};

}  // namespace engine
