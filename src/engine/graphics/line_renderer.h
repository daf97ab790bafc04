// Lines and trails: bands of changing width and colour.
#pragma once

#include "engine/graphics/renderer.h"

namespace engine {

// What lines and trails have in common.
class StripRenderer : public Renderer {
 public:
  std::shared_ptr<Texture> texture;  // runs from the start to the end; null: plain colour
  float startWidth = 0.1f, endWidth = 0.1f;
  Color startColor, endColor;
  RECORD(StripRenderer, texture, startWidth, endWidth, startColor, endColor)

 protected:
  // Width and colour change evenly from point to point, or by the share of the way where shares are given.
  void DrawStrip(DrawList& list, const Camera& camera, std::span<const Vec3> points,
                 std::span<const float> shares = {}) const;
};

class LineRenderer : public StripRenderer {
 public:
  std::vector<Vec3> points;  // in the world
  RECORD(LineRenderer, points)

  void Draw(DrawList& list, const Camera& camera) override;
};

// Shows where its object has been; the start is where it is now.
class TrailRenderer : public StripRenderer {
 public:
  float seconds = 1;         // for so long
  float minDistance = 0.1f;  // between two points that it keeps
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
