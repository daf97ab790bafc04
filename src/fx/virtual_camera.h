// Where the main camera should be: on the object that is moved, or at a distance from one that is followed. Heavy blows
// shake it.
#pragma once

#include <functional>

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class VirtualCamera : public Component {
 public:
  Ref<Object> follow;        // none: it stays where it is put
  float cameraDistance = 0;  // before whom it follows
  Ref<Object> camera;        // takes its place
  float smoothness = 8;      // how fast it comes up with whom it follows: share of the way, a second
  RECORD(VirtualCamera, follow, cameraDistance, camera, smoothness)

  std::function<Vec3(Vec3)> limit;  // the nearest place that it may follow to; none: any

  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;

 private:
  Token shaking_;
  Vec3 shake_;       // how far it is thrown off its place
  float since_ = 0;  // seconds since the last blow
};

}  // namespace QV
