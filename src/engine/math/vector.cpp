/*
 * Does the longer calculations behind the vectors, rotations, matrices and colours. Rotations are
 * built as unit quaternions, which turning a vector relies on, and products of quaternions or
 * matrices apply their right side first. Degenerate input such as a zero direction or a flattening
 * matrix gets a defined result in place of NaN or infinity.
 */
#include "engine/math/vector.h"

#include <charconv>
#include <cstring>

namespace engine {

namespace {

constexpr float kMinLength = 0.00001f;

template <class V>
V Normalize(V v) {
  const float length = v.Length();
  return length > kMinLength ? v / length : V{};
}

// A quaternion of length 0 becomes the identity, since the default w is 1.
Quat Normalize(const Quat& q) {
  const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
  return length > 0 ? Quat{q.x / length, q.y / length, q.z / length, q.w / length} : Quat{};
}

}  // namespace

Vec2 Vec2::Normalized() const { return Normalize(*this); }
Vec3 Vec3::Normalized() const { return Normalize(*this); }

float MoveToward(float from, float to, float step) {
  // Lands exactly on the target when it is within one step, so repeated calls neither overshoot
  // nor tremble around it.
  return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}

Vec3 MoveToward(Vec3 from, Vec3 to, float step) {
  const Vec3 way = to - from;
  const float length = way.Length();
  // The test for 0 matters with a negative step, which moves away from the target: 0 * (step / 0)
  // would be NaN.
  return length <= step || length == 0 ? to : from + way * (step / length);
}

Vec2 Direction(float degrees) { return {std::cos(degrees * kDegrees), std::sin(degrees * kDegrees)}; }
float AngleOf(Vec2 direction) { return std::atan2(direction.y, direction.x) / kDegrees; }
// Both terms carry the product of the two lengths, which cancels out, so neither vector has to be
// normalised.
float SignedAngle(Vec2 from, Vec2 to) { return std::atan2(Cross(from, to), Dot(from, to)) / kDegrees; }

Quat Quat::Euler(float x, float y, float z) {
  const auto about = [](float degrees, int axis) {
    const float half = degrees * kDegrees / 2;
    const float s = std::sin(half);
    return Quat{axis == 0 ? s : 0, axis == 1 ? s : 0, axis == 2 ? s : 0, std::cos(half)};
  };
  // The other two factors would be the identity: plain turns in the plane skip both products.
  if (x == 0 && y == 0) return about(z, 2);
  return about(y, 1) * about(x, 0) * about(z, 2);
}

Quat Quat::Between(Vec3 from, Vec3 to) {
  from = from.Normalized();
  to = to.Normalized();
  const float dot = Dot(from, to);
  // Near a half turn, both the cross product and 1 + dot approach 0 and no longer give a reliable
  // axis.
  if (dot < -0.99999f) {  // opposite: any perpendicular axis will do; z keeps 2D vectors in the plane
    const Vec3 axis =
        std::abs(from.z) < 0.9f ? Cross(from, Cross({0, 0, 1}, from)).Normalized() : Vec3{1, 0, 0};
    return {axis.x, axis.y, axis.z, 0};
  }
  const Vec3 axis = Cross(from, to);
  // The parts are sin and 1 + cos of the angle, whose ratio is the tangent of half of it. From +x
  // to +y this is (0, 0, 1, 1), normalised to 90 degrees about z. A zero vector on either side
  // gives the identity.
  return Normalize(Quat{axis.x, axis.y, axis.z, 1 + dot});
}

Quat Quat::Look(Vec3 forward, Vec3 up) {
  const Vec3 f = forward.Normalized();
  if (f == Vec3{}) return {};
  const Vec3 r = Cross(up, f).Normalized();
  // Up is parallel to forward or zero and fixes no right side, so the shortest turn from +z has to
  // do.
  if (r == Vec3{}) return Between({0, 0, 1}, f);
  const Vec3 u = Cross(f, r);
  // r, u and f are the columns of the rotation matrix. Each case below takes the root for a
  // component that is large there, s being 4 times that component, so that the divisions by s stay
  // away from 0.
  const float trace = r.x + u.y + f.z;
  if (trace > 0) {
    const float s = std::sqrt(trace + 1) * 2;
    return {(u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s, s / 4};
  }
  if (r.x > u.y && r.x > f.z) {
    const float s = std::sqrt(1 + r.x - u.y - f.z) * 2;
    return {s / 4, (u.x + r.y) / s, (f.x + r.z) / s, (u.z - f.y) / s};
  }
  if (u.y > f.z) {
    const float s = std::sqrt(1 + u.y - r.x - f.z) * 2;
    return {(u.x + r.y) / s, s / 4, (f.y + u.z) / s, (f.x - r.z) / s};
  }
  const float s = std::sqrt(1 + f.z - r.x - u.y) * 2;
  return {(f.x + r.z) / s, (f.y + u.z) / s, s / 4, (r.y - u.x) / s};
}

Vec3 Quat::ToEuler() const {
  const auto turn = [](float radians) {
    const float degrees = radians / kDegrees;
    return degrees < 0 ? degrees + 360 : degrees;
  };
  const float sinX = 2 * (w * x - y * z);
  // Looking straight up or down, y and z turn about the same axis, so y takes the whole turn:
  // Euler(90, 30, 10) comes back as (90, 20, 0). This also keeps asin from a sine that rounding
  // pushed past 1.
  if (std::abs(sinX) > 0.99999f)
    return {sinX > 0 ? 90.0f : 270.0f, turn(std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z))), 0};
  // asin yields -90..90, so an x beyond that returns as another triple for the same rotation:
  // Euler(120, 0, 0) as about (60, 180, 180).
  return {turn(std::asin(sinX)), turn(std::atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y))),
          turn(std::atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z)))};
}

Quat Quat::operator*(const Quat& o) const {
  return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x,
          w * o.z + x * o.y - y * o.x + z * o.w, w * o.w - x * o.x - y * o.y - z * o.z};
}

Vec3 Quat::operator*(Vec3 v) const {
  const Vec3 q{x, y, z};
  // Equals q * v * inverse(q) with fewer multiplications, for a quaternion of length 1 only.
  const Vec3 t = Cross(q, v) * 2;
  return v + t * w + Cross(q, t);
}

Quat Lerp(const Quat& a, const Quat& b, float k) {
  k = std::clamp(k, 0.0f, 1.0f);
  // q and -q are the same rotation. Flipping b when the dot product is negative takes the shorter
  // way, and keeps opposite signs from cancelling out to zero halfway.
  const float sign = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w < 0 ? -1.0f : 1.0f;
  const auto mix = [&](float p, float q) { return p * (1 - k) + q * sign * k; };
  return Normalize(Quat{mix(a.x, b.x), mix(a.y, b.y), mix(a.z, b.z), mix(a.w, b.w)});
}

Mat4 Mat4::Placement(Vec3 p, const Quat& r, Vec3 s) {
  if (r == Quat{}) return {{s.x, 0, 0, 0, 0, s.y, 0, 0, 0, 0, s.z, 0, p.x, p.y, p.z, 1}};
  // The columns are the images of the scaled axes: a point is scaled first, then turned, then
  // moved.
  const Vec3 x = r * Vec3{s.x, 0, 0}, y = r * Vec3{0, s.y, 0}, z = r * Vec3{0, 0, s.z};
  return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, p.x, p.y, p.z, 1}};
}

Mat4 Mat4::Orthographic(float halfWidth, float halfHeight, float near, float far) {
  // Maps near to -1 and far to 1 in depth.
  return {{1 / halfWidth, 0, 0, 0, 0, 1 / halfHeight, 0, 0, 0, 0, 2 / (far - near), 0, 0, 0,
           -(far + near) / (far - near), 1}};
}

Mat4 Mat4::Perspective(float verticalDegrees, float aspect, float near, float far) {
  const float f = 1 / std::tan(verticalDegrees * kDegrees / 2);
  // The 1 in the third column copies z into w, by which Project divides. With near 1 and far 3,
  // depth is (2z - 3) / z: -1 at 1, and 1 at 3.
  return {{f / aspect, 0, 0, 0, 0, f, 0, 0, 0, 0, (far + near) / (far - near), 1, 0, 0,
           -2 * far * near / (far - near), 0}};
}

Mat4 Mat4::operator*(const Mat4& o) const {
  using Column = float __attribute__((vector_size(16)));  // calculated in parallel
  Column columns[4];
  // Copying avoids the 16-byte alignment that the vector type expects and a plain float array
  // doesn't promise.
  std::memcpy(columns, m, sizeof(m));
  Mat4 r;
  for (int i = 0; i < 16; i += 4) {
    // A column of the result is the sum of this matrix's columns, weighted by the same column of
    // o.
    const Column sum =
        columns[0] * o.m[i] + columns[1] * o.m[i + 1] + columns[2] * o.m[i + 2] + columns[3] * o.m[i + 3];
    std::memcpy(r.m + i, &sum, sizeof(sum));
  }
  return r;
}

Vec3 Mat4::Vector(Vec3 v) const {
  return {m[0] * v.x + m[4] * v.y + m[8] * v.z, m[1] * v.x + m[5] * v.y + m[9] * v.z,
          m[2] * v.x + m[6] * v.y + m[10] * v.z};
}
Vec3 Mat4::Point(Vec3 p) const { return Vector(p) + Translation(); }
Vec3 Mat4::Project(Vec3 p) const {
  const float w = m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15];
  // Behind the viewer of a perspective matrix w is negative, so such points come back mirrored,
  // not rejected.
  return w != 0 ? Point(p) / w : Vec3{};
}

Mat4 Mat4::Inverse() const {
  // Most matrices only move and scale.
  const bool straight = m[1] == 0 && m[2] == 0 && m[3] == 0 && m[4] == 0 && m[6] == 0 && m[7] == 0 &&
                        m[8] == 0 && m[9] == 0 && m[11] == 0 && m[15] == 1;
  // Undoes x * 2 + 6 as x * 0.5 - 3. Tiny scales fall through to the double precision below.
  if (straight && std::abs(m[0] * m[5] * m[10]) > 1e-9f)
    return {{1 / m[0], 0, 0, 0, 0, 1 / m[5], 0, 0, 0, 0, 1 / m[10], 0, -m[12] / m[0], -m[13] / m[5],
             -m[14] / m[10], 1}};

  // Gauss-Jordan with full pivoting; directions without a pivot stay zero.
  double a[4][8];
  // The left half is this matrix, the right half the identity, which turns into the inverse.
  for (int row = 0; row < 4; ++row)
    for (int column = 0; column < 8; ++column)
      a[row][column] = column < 4 ? double{m[column * 4 + row]} : double(column - 4 == row);
  int pivotRow[4] = {-1, -1, -1, -1};
  bool used[4] = {};
  for (int step = 0; step < 4; ++step) {
    int bestRow = -1, bestColumn = -1;
    double best = 1e-12;
    for (int row = 0; row < 4; ++row)
      for (int column = 0; column < 4; ++column)
        if (!used[row] && pivotRow[column] < 0 && std::abs(a[row][column]) > best) {
          best = std::abs(a[row][column]);
          bestRow = row;
          bestColumn = column;
        }
    // What remains counts as zero. A pure scale of (2, 0, 1) finds no pivot for y, so that row of
    // the result stays 0.
    if (bestRow < 0) break;
    used[bestRow] = true;
    pivotRow[bestColumn] = bestRow;
    const double pivot = a[bestRow][bestColumn];
    for (double& v : a[bestRow]) v /= pivot;
    for (int row = 0; row < 4; ++row) {
      if (row == bestRow) continue;
      const double factor = a[row][bestColumn];
      for (int column = 0; column < 8; ++column) a[row][column] -= factor * a[bestRow][column];
    }
  }
  Mat4 r;
  // Rows were never swapped, so pivotRow tells which one holds the solution for each column.
  for (int column = 0; column < 4; ++column)
    for (int row = 0; row < 4; ++row)
      r.m[column * 4 + row] = pivotRow[row] < 0 ? 0.0f : static_cast<float>(a[pivotRow[row]][column + 4]);
  return r;
}

Color Color::Hex(std::string_view text) {
  if (text.starts_with('#')) text.remove_prefix(1);
  std::uint32_t value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
  // The whole text must be hex digits, since from_chars would stop quietly at the first other
  // character.
  if (error != std::errc{} || end != text.data() + text.size() || (text.size() != 6 && text.size() != 8))
    return {};
  // "FF8000" becomes FF8000FF, opaque, with red in the highest byte.
  if (text.size() == 6) value = value << 8 | 0xFF;
  const auto part = [&](int shift) { return static_cast<float>(value >> shift & 0xFF) / 255; };
  return {part(24), part(16), part(8), part(0)};
}

std::uint32_t Color::Packed() const {
  const auto byte = [](float v) {
    return static_cast<std::uint32_t>(std::clamp(v, 0.0f, 1.0f) * 255 + 0.5f);
  };
  // Red goes into the lowest byte, the reverse of Hex, and so comes first in little-endian memory.
  return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}

}  // namespace engine
