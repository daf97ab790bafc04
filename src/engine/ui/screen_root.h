// The root of all UI screens: a layout space of 1920 × 1080 units in the centre of the UI camera.
#pragma once

#include "engine/core/listed.h"

namespace engine {

class Camera;

// The whole layout space is always visible. A display of another shape shows more above and below it, or left
// and right. The object's scale is the size of a unit in the world; the camera's size follows it.
class ScreenRoot : public Listed<ScreenRoot> {
 public:
  Ref<Camera> camera;
  Vec2 layout{1920, 1080};
  RECORD(ScreenRoot, camera, layout)

  // The oldest enabled root, or null.
  static ScreenRoot* Get();

  Vec2 Visible() const;  // units, at least the layout space
  Rect Area() const;     // what is visible, in the root's own space
  float UnitsPerPixel() const;

  // Converts a pixel to a world position in the plane of the UI, and back.
  Vec3 FromPixel(Vec2 pixel) const;
  Vec2 ToPixel(Vec3 world) const;
  // The position in the plane of the UI that covers this world position in the picture of another camera.
  Vec3 FromWorld(const Camera& seenBy, Vec3 world) const;

  void OnUpdate() override { FitCamera(); }

 protected:
  void OnCreate() override;
  void OnEnable() override;

 private:
  void FitCamera() const;
};

}  // namespace engine
