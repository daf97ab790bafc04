// Moves the main camera to its own place, which others set, or which follows an object at a distance. Heavy blows
// shake the camera.
#pragma once

#include <functional>

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class VirtualCamera : public Component {
 public:
  Ref<Object> follow;        // null: it stays where it is put
  float cameraDistance = 0;  // distance from the followed object
  Ref<Object> camera;        // the camera that it moves
  float smoothness = 8;      // how fast it follows: share of the remaining way per second
  RECORD(VirtualCamera, follow, cameraDistance, camera, smoothness)

  std::function<Vec3(Vec3)> limit;  // returns the nearest place allowed; empty: all are

  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;

 private:
  Token shaking_;
  Vec3 shake_;       // offset from its place when the shaking begins
  float since_ = 0;  // seconds since the last blow
};

}  // namespace QV
