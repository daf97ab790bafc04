// Numbers and colours that change over time: for particles, tweens and animation tracks.
#pragma once

#include <vector>

#include "engine/math/vector.h"

namespace engine {

struct CurveKey {
  float time = 0, value = 0;
  float in = 0, out = 0;  // slope on arriving at the key and on leaving it, in value per time
  RECORD(CurveKey, time, value, in, out)
  bool operator==(const CurveKey&) const = default;
};

// A smooth curve through its keys, which must be sorted by time. Before the first key and after the last it
// keeps their value. After an infinite slope, a key's value holds until the next key.
struct Curve {
  std::vector<CurveKey> keys;
  RECORD(Curve, keys)

  static Curve Constant(float value) { return {{{0, value}}}; }
  static Curve Linear(float from, float to);     // over 0..1
  static Curve EaseInOut(float from, float to);  // over 0..1, starting and ending at rest

  bool empty() const { return keys.empty(); }
  float At(float time) const;  // 0 when empty
  bool operator==(const Curve&) const = default;
};

struct GradientKey {
  float time = 0;
  Color color;
  RECORD(GradientKey, time, color)
  bool operator==(const GradientKey&) const = default;
};

// Colours over time, interpolated linearly. The keys must be sorted by time.
struct Gradient {
  std::vector<GradientKey> keys;
  RECORD(Gradient, keys)

  static Gradient Between(const Color& from, const Color& to) { return {{{0, from}, {1, to}}}; }

  bool empty() const { return keys.empty(); }
  Color At(float time) const;  // white when empty
  bool operator==(const Gradient&) const = default;
};

}  // namespace engine
