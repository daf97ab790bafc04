// Looks at a part of the world and draws it, on the screen or into a texture.
#pragma once

#include <functional>

#include "engine/core/layers.h"
#include "engine/core/listed.h"
#include "engine/graphics/texture.h"

namespace engine {

class DrawList;
class Material;

// Pixels are counted from the lower left corner of the screen.
class Camera : public Listed<Camera> {
 public:
  bool orthographic = true;
  float size = 5;          // orthographic: half of the height it sees
  float fieldOfView = 40;  // perspective: vertical degrees
  float near = 0.1f, far = 1000;
  int depth = 0;       // lower ones draw first
  bool clears = true;  // else it draws over what is there
  Color background{0, 0, 0, 1};
  std::uint32_t layers = kAllLayers;
  std::shared_ptr<Texture> target;  // null: the screen
  // Full-screen passes over what was drawn, in this order. Each gets the picture so far as "picture".
  std::vector<std::shared_ptr<Material>> passes;
  // When set, everything it sees is drawn with this material: silhouettes, masks.
  std::shared_ptr<Material> replacement;
  std::string replaced;  // when set, it sees only what has a shader with that mark
  RECORD(Camera, orthographic, size, fieldOfView, near, far, depth, clears, background, layers, target,
         passes, replacement, replaced)

  // Called just before the camera draws; may add to the list, and let other cameras draw.
  std::function<void(DrawList&)> beforeDraw;

  // The first enabled camera on an object tagged "MainCamera", or null.
  static Camera* Main();

  Vec2 PixelSize() const;  // of the screen, or of its target
  float Aspect() const;
  Mat4 View() const;
  Mat4 Projection() const;
  Vec3 WorldToViewport(Vec3 world) const;     // x, y: 0..1; z: distance before the camera
  Vec3 WorldToScreen(Vec3 world) const;       // x, y: pixels
  Vec3 ViewportToWorld(Vec3 viewport) const;  // z: distance before the camera
  Vec3 ScreenToWorld(Vec3 screen) const;
  // Where the line of sight through a pixel meets the plane at that world z.
  Vec3 ScreenToPlane(Vec2 screen, float z) const;
  bool Sees(int layer) const { return layers >> layer & 1; }

  void SeeLike(const Camera& other);  // takes over its lens

  // Draws now, into its target.
  void DrawNow();
  // Adds everything it sees.
  void Collect(DrawList& list);
  static std::vector<Camera*> All();  // those that are enabled, in the order they draw

  // --- For renderers, while it collects
  bool CanSee(Vec3 center, float radius) const;
  float DistanceTo(Vec3 world) const;  // along its line of sight
  Vec2 PixelOf(Vec3 world) const;

 private:
  // Half of what it sees at a distance is half + slope * distance, in each direction.
  struct Sight {
    Mat4 view;
    Vec2 half, slope;
    Vec2 reach;  // how far beyond that a ball of radius 1 may lie and still be touched
  };
  Sight Look() const;
  static Vec3 ToViewport(Vec3 world, const Sight& sight);
  Sight sight_;
  std::shared_ptr<DrawList> list_;  // kept for its memory
};

}  // namespace engine
