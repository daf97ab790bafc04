/*
 * Turns points into a band whose width and colour change along it. A line passes its own points,
 * spaced evenly by index. A trail ages and records positions in OnLateUpdate, and Draw passes them
 * newest first with shares taken from their age.
 */
#include "engine/graphics/line_renderer.h"

#include "engine/core/world.h"
#include "engine/graphics/shapes.h"

namespace engine {

void StripRenderer::DrawStrip(DrawList& list, const Camera& camera, std::span<const Vec3> points,
                              std::span<const float> shares) const {
  if (points.size() < 2) return;
  std::vector<StripPoint> strip(points.size());
  for (std::size_t i = 0; i < strip.size(); ++i) {
    // Five points get 0, 0.25, 0.5, 0.75 and 1. The check for two points above also keeps the
    // divisor from being 0.
    const float k =
        shares.empty() ? static_cast<float>(i) / static_cast<float>(points.size() - 1) : shares[i];
    strip[i] = {points[i], Lerp(startWidth, endWidth, k), Lerp(startColor, endColor, k)};
  }
  AddStrip(list, Order(camera), texture, material, strip);
}

void LineRenderer::Draw(DrawList& list, const Camera& camera) { DrawStrip(list, camera, points); }

void TrailRenderer::OnEnable() {
  StripRenderer::OnEnable();
  // Without this, a trail enabled again elsewhere would stretch back to its old path.
  Clear();
}

void TrailRenderer::OnLateUpdate() {
  const float time = World::Get().FrameTime();
  for (Past& past : past_) past.age += time;
  // One expired point stays until the next one expires: so the end of the trail glides instead of jumping.
  while (past_.size() > 1 && past_[1].age > seconds) past_.erase(past_.begin());
  // The last expired point has no newer neighbour left to glide towards.
  if (past_.size() == 1 && past_[0].age > seconds) past_.clear();
  const Vec3 now = object().position();
  if (past_.empty() || Distance(past_.back().position, now) >= minDistance) past_.push_back({now});
}

void TrailRenderer::Draw(DrawList& list, const Camera& camera) {
  std::vector<Vec3> points{object().position()};
  std::vector<float> shares{0};
  for (std::size_t i = past_.size(); i-- > 0;) {
    Vec3 position = past_[i].position;
    if (past_[i].age > seconds && i + 1 < past_.size()) {
      const Past& next = past_[i + 1];
      // With seconds 1 and ages 1.2 and 0.8 the factor is 0.5, so the end lies halfway between
      // both points.
      position = Lerp(next.position, position, (seconds - next.age) / (past_[i].age - next.age));
    }
    // A point recorded in this frame equals the current position and would add a piece without
    // length.
    if (position == points.back()) continue;
    points.push_back(position);
    shares.push_back(std::min(past_[i].age / seconds, 1.0f));
  }
  DrawStrip(list, camera, points, shares);
}

}  // namespace engine
