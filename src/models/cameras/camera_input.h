// Turns drags of the mouse and its wheel into what the camera manager hears. For any scene with such a camera.
#pragma once

#include "framework/names.h"

namespace Lodra {

class CameraInput : public Component {
 public:
  RECORD(CameraInput)
  void OnUpdate() override;
};

}  // namespace Lodra
