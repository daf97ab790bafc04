/*
 * Reads curves and gradients at a given time. Both find the keys around it with After, keep the
 * value of the end keys outside them, and blend inside: a curve by its slopes, a gradient
 * linearly.
 */
#include "engine/math/curve.h"

namespace engine {

namespace {

// Index of the first key after that time. Curves have few keys.
template <class Key>
std::size_t After(const std::vector<Key>& keys, float time) {
  // A key at exactly this time counts as passed, so among sorted keys the next one is strictly
  // later and the divisions by their distance never meet 0.
  std::size_t i = 0;
  while (i < keys.size() && keys[i].time <= time) ++i;
  return i;
}

}  // namespace

Curve Curve::Linear(float from, float to) {
  const float slope = to - from;
  return {{{0, from, slope, slope}, {1, to, slope, slope}}};
}

Curve Curve::EaseInOut(float from, float to) { return {{{0, from}, {1, to}}}; }

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  const std::size_t next = After(keys, time);
  if (next == 0) return keys.front().value;
  if (next == keys.size()) return keys.back().value;
  const CurveKey &a = keys[next - 1], &b = keys[next];
  // Comes before the formula, where infinity times 0 would give NaN.
  if (std::isinf(a.out) || std::isinf(b.in)) return a.value;
  // Cubic Hermite: EaseInOut(0, 1) at 0.25 gives 1 * 2.5 * 0.0625 = 0.156.
  const float length = b.time - a.time, k = (time - a.time) / length, rest = 1 - k;
  return a.value * (1 + 2 * k) * rest * rest + a.out * length * k * rest * rest +
         b.value * (3 - 2 * k) * k * k - b.in * length * rest * k * k;
}

Color Gradient::At(float time) const {
  if (keys.empty()) return {};
  const std::size_t next = After(keys, time);
  if (next == 0) return keys.front().color;
  if (next == keys.size()) return keys.back().color;
  const GradientKey &a = keys[next - 1], &b = keys[next];
  return Lerp(a.color, b.color, (time - a.time) / (b.time - a.time));
}

}  // namespace engine
