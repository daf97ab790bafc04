// Lines and trails: bands of changing width and colour.
#pragma once

#include "engine/graphics/renderer.h"

namespace engine {

// What lines and trails have in common.
class StripRenderer : public Renderer {
 public:
  std::shared_ptr<Texture> texture;  // stretched from the start to the end; null: plain colour
  float startWidth = 0.1f, endWidth = 0.1f;
  Color startColor, endColor;
  RECORD(StripRenderer, texture, startWidth, endWidth, startColor, endColor)

 protected:
  // Interpolates width and colour evenly over the points, or by `shares`: one per point, 0 at the start, 1 at the end.
  void DrawStrip(DrawList& list, const Camera& camera, std::span<const Vec3> points,
                 std::span<const float> shares = {}) const;
};

class LineRenderer : public StripRenderer {
 public:
  std::vector<Vec3> points;  // in the world
  RECORD(LineRenderer, points)

  void Draw(DrawList& list, const Camera& camera) override;
};

// Draws the recent path of its object, from the current position back.
class TrailRenderer : public StripRenderer {
 public:
  float seconds = 1;         // how long a point stays
  float minDistance = 0.1f;  // between two recorded points
  RECORD(TrailRenderer, seconds, minDistance)

  void Clear() { past_.clear(); }
  void Draw(DrawList& list, const Camera& camera) override;
  void OnEnable() override;
  void OnLateUpdate() override;

 private:
  struct Past {
    Vec3 position;
    float age = 0;
  };
  std::vector<Past> past_;  // the newest last
};

}  // namespace engine
