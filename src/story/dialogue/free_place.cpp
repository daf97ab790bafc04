#include "story/dialogue/free_place.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace QV {

namespace {

constexpr float kGap = 0.1f;         // free space beside each obstacle
constexpr float kReach = 1.5f;       // how far from its speaker the bubble may end
constexpr float kOverlapCost = 100;  // cost of hiding one square unit, as a distance

// Returns how far a span must move to lie between two limits. When it does not fit, the lower limit wins.
float ShiftIntoView(float from, float to, float least, float most) {
  return std::max(least - from, std::min(most - to, 0.0f));
}

float Overlap(const Rect& a, const Rect& b) {
  const float width = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x);
  const float height = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
  return std::max(width, 0.0f) * std::max(height, 0.0f);
}

}  // namespace

Vec2 FreePlace(const Rect& area, const Rect& view, float speaker, const std::vector<Rect>& obstacles) {
  std::vector<float> xs{area.x}, ys{area.y};
  for (const Rect& other : obstacles) {
    xs.push_back(other.x - area.width - kGap);
    xs.push_back(other.x + other.width + kGap);
    ys.push_back(other.y + other.height + kGap);
    ys.push_back(other.y - area.height - kGap);
  }
  Vec2 best;
  float least = std::numeric_limits<float>::max();
  for (const float wantedX : xs)
    for (const float wantedY : ys) {
      const float x = wantedX + ShiftIntoView(wantedX, wantedX + area.width, view.x, view.x + view.width);
      const float y = wantedY + ShiftIntoView(wantedY, wantedY + area.height, view.y, view.y + view.height);
      const bool reaches = speaker >= x - kReach && speaker <= x + area.width + kReach;
      if (!reaches && wantedX != area.x) continue;
      float cost = std::abs(x - area.x) + std::abs(y - area.y);
      for (const Rect& other : obstacles)
        cost += kOverlapCost * Overlap({x, y, area.width, area.height}, other);
      if (cost >= least) continue;
      least = cost;
      best = {x, y};
    }
  return best;
}

}  // namespace QV
