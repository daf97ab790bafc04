// Colours the edges of the scene's picture: the hero is hurt, or time is stopped. The scene's camera draws them in one
// pass with its other effects.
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
