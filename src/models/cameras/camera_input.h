// Sends drags and the wheel of the mouse to the camera manager, as notifications. For any scene with such a camera.
#pragma once

#include "framework/names.h"

namespace Lodra {

class CameraInput : public Component {
 public:
  RECORD(CameraInput)
  void OnUpdate() override;
};

}  // namespace Lodra
