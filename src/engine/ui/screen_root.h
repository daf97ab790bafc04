// The ground of all screens: a layout space of 1920 × 1080 units in the middle of the camera that shows it.
#pragma once

#include "engine/core/listed.h"

namespace engine {

class Camera;

// On a screen of another shape more is seen above and below, or left and right; the whole layout space always
// is. The object's scale says how large a unit is in the world; the camera's size follows.
class ScreenRoot : public Listed<ScreenRoot> {
 public:
  Ref<Camera> camera;
  Vec2 layout{1920, 1080};
  RECORD(ScreenRoot, camera, layout)

  // The oldest that is switched on, or null.
  static ScreenRoot* Get();

  Vec2 Visible() const;  // units, at least the layout space
  Rect Area() const;     // what is visible, in the root's own space
  float UnitsPerPixel() const;

  // A pixel's place on the screens, and back; both in the world.
  Vec3 FromPixel(Vec2 pixel) const;
  Vec2 ToPixel(Vec3 world) const;
  // Where the screens show what another camera sees at that point.
  Vec3 FromWorld(const Camera& seenBy, Vec3 world) const;

  void OnUpdate() override { FitCamera(); }

 protected:
  void OnCreate() override;
  void OnEnable() override;

 private:
  void FitCamera() const;
};

}  // namespace engine
