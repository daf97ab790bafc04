// The edges of the scene's picture in a colour: he is hurt, time stands. It costs nothing, as the camera does it with
// all else that lies over its picture.
#pragma once

#include "engine/ui/picture.h"
#include "framework/names.h"

namespace QV {

class ScreenEdges : public TextureWidget {  // without a texture it draws nothing itself
 public:
  RECORD(ScreenEdges)
  void OnLateUpdate() override;
};

}  // namespace QV
