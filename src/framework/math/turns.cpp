/*
 * Computes rotation splines and an easing curve, and paints a sector mask on the CPU.
 * GetSquadIntermediate expresses both neighbours relative to the middle rotation, combines their
 * logarithms and returns through the exponential; GetQuatSquad then nests three slerps. Logarithm
 * and slerp read w and the dot product as cosines, so they expect unit quaternions. CalMaskTex
 * shares one pixel buffer between calls, so calls must not overlap.
 */
#include "framework/math/turns.h"

#include <vector>

#include "engine/graphics/texture.h"

namespace QVFw::MathUtil {
namespace {

Quat Blend(const Quat& p, float k0, const Quat& q, float k1) {
  return {k0 * p.x + k1 * q.x, k0 * p.y + k1 * q.y, k0 * p.z + k1 * q.z, k0 * p.w + k1 * q.w};
}

}  // namespace

float GetQuatLength(const Quat& q) { return std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w); }
Quat GetQuatConjugate(const Quat& q) { return q.Inverse(); }

Quat GetQuatLog(const Quat& q) {
  float k = 1;
  // In a unit quaternion w is cos(theta) and the vector part has length sin(theta), so k stretches
  // that part to length theta.
  if (std::abs(q.w) < 1) {
    const float theta = std::acos(q.w), s = std::sin(theta);
    if (std::abs(s) > 0.0001f) k = theta / s;
  }
  return {k * q.x, k * q.y, k * q.z, 0};
}

Quat GetQuatExp(const Quat& q) {
  const float theta = Vec3{q.x, q.y, q.z}.Length(), s = std::sin(theta);
  const float k = std::abs(s) > 0.0001f ? s / theta : 1;
  return {k * q.x, k * q.y, k * q.z, std::cos(theta)};
}

Quat Slerp(const Quat& p, const Quat& q, float t) {
  const float d = p.x * q.x + p.y * q.y + p.z * q.z + p.w * q.w;
  if (d + 1 <= 0.00001f)  // opposite: goes through a perpendicular rotation
    return Blend(p, std::sin((1 - t) * kPi / 2), {-p.y, p.x, -p.w, p.z}, std::sin(t * kPi / 2));
  // Also catches a dot product that rounding pushed above 1, for which acos would give NaN, and
  // avoids dividing by a sine of zero.
  if (1 - d <= 0.00001f) return Blend(p, 1 - t, q, t);
  const float theta = std::acos(d);
  return Blend(p, std::sin((1 - t) * theta) / std::sin(theta), q, std::sin(t * theta) / std::sin(theta));
}

Quat GetSquadIntermediate(const Quat& q0, const Quat& q1, const Quat& q2) {
  const Quat back = GetQuatConjugate(q1);
  return q1 * GetQuatExp(Blend(GetQuatLog(back * q0), -0.25f, GetQuatLog(back * q2), -0.25f));
}

Quat GetQuatSquad(float t, const Quat& q0, const Quat& q1, const Quat& a0, const Quat& a1) {
  // The weight is 0 at both ends and 0.5 halfway, so a0 and a1 bend only the path between.
  return Slerp(Slerp(q0, q1, t), Slerp(a0, a1, t), 2 * t * (1 - t));
}

float Ease(float t, float k1, float k2) {
  const float start = 2 * k1 / kPi, rest = 1 - k2;
  // Dividing by the whole distance at cruising speed 1 makes the curve end at 1. With k1 = 0.25
  // and k2 = 0.75 it is about 0.818, and t = 0.5 gives 0.409 / 0.818 = 0.5.
  const float whole = start + k2 - k1 + 2 * rest / kPi;
  if (t < k1) return start * (std::sin((t / k1 - 1) * kPi / 2) + 1) / whole;
  if (t < k2) return (start + t - k1) / whole;
  if (rest <= 0) return 1;
  return (start + k2 - k1 + rest * 2 / kPi * std::sin((t - k2) / rest * kPi / 2)) / whole;
}

void CalMaskTex(Texture& tex, const Color& colMask, const Color& colNoMask, float angle) {
  static std::vector<std::uint32_t> pixels;  // kept to reuse its memory
  const int width = tex.width(), height = tex.height();
  const std::uint32_t mask = Texture::PixelOf(colMask), noMask = Texture::PixelOf(colNoMask);
  pixels.assign(static_cast<std::size_t>(width) * static_cast<std::size_t>(height), noMask);

  angle = std::clamp(angle, 0.0f, 360.0f);
  // The quarter in which the angle ends, clockwise from the top.
  const int quarter = static_cast<int>(angle / 90);
  const Vec2 begin = Direction(90 - 90 * static_cast<float>(quarter));
  // At 120 degrees quarter is 1 and reach is cos(30): quarter 0 is filled, quarter 1 up to 30
  // degrees from its start, the others not. At 360 quarter is 4, so every pixel passes.
  const float reach = std::cos((angle - 90 * static_cast<float>(quarter)) * kDegrees);
  std::size_t i = 0;
  for (int y = height - 1; y >= 0; --y) {  // from the bottom row up; y counts from the top
    for (int x = 0; x < width; ++x, ++i) {
      const int right = x - width / 2, up = height / 2 - y;
      const int own = right >= 0 ? (up > 0 ? 0 : 1) : (up > 0 ? 3 : 2);
      const bool passed =
          own == quarter
              ? Dot(Vec2(static_cast<float>(right), static_cast<float>(up)).Normalized(), begin) > reach
              : own < quarter;
      if (passed) pixels[i] = mask;
    }
  }
  tex.SetPixels(0, 0, width, height, pixels.data());
}

}  // namespace QVFw::MathUtil
