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
  float size = 5;          // orthographic: half the visible height, in world units
  float fieldOfView = 40;  // perspective: vertical, in degrees
  float near = 0.1f, far = 1000;
  int depth = 0;       // cameras with a lower depth draw first
  bool clears = true;  // false: draws over the existing picture
  Color background{0, 0, 0, 1};
  std::uint32_t layers = kAllLayers;
  std::shared_ptr<Texture> target;  // null: the screen
  float resolution = 1;             // share of the screen's; what is blurred anyway needs less
  // Full-screen effects on the finished picture, in this order. Each reads the result so far as "picture".
  std::vector<std::shared_ptr<Material>> passes;
  // If set, replaces the material of everything drawn, for silhouettes and masks.
  std::shared_ptr<Material> replacement;
  std::string replaced;  // if set, only renderers whose shader has this mark are drawn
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
  Vec3 WorldToViewport(Vec3 world) const;     // x, y: 0..1; z: distance in front of the camera
  Vec3 WorldToScreen(Vec3 world) const;       // x, y: pixels
  Vec3 ViewportToWorld(Vec3 viewport) const;  // z: distance in front of the camera
  Vec3 ScreenToWorld(Vec3 screen) const;
  // Where the line of sight through a pixel meets the plane at that world z.
  Vec3 ScreenToPlane(Vec2 screen, float z) const;
  bool Sees(int layer) const { return layers >> layer & 1; }

  void SeeLike(const Camera& other);  // copies the projection settings

  // Draws at once, into the target or the screen.
  void DrawNow();
  // Adds everything the camera sees to the list.
  void Collect(DrawList& list);
  static std::vector<Camera*> All();  // the enabled cameras, in drawing order

  // --- For renderers, during Collect
  bool CanSee(Vec3 center, float radius) const;
  float DistanceTo(Vec3 world) const;  // along the viewing direction
  Vec2 PixelOf(Vec3 world) const;

 private:
  // Half of the visible width and height at a distance is half + slope * distance.
  struct Sight {
    Mat4 view;
    Vec2 half, slope;
    Vec2 reach;  // how far outside the view the centre of a visible sphere of radius 1 can be
  };
  Sight Look() const;
  static Vec3 ToViewport(Vec3 world, const Sight& sight);
  Sight sight_;
  std::shared_ptr<DrawList> list_;  // kept to reuse its memory
};

}  // namespace engine
