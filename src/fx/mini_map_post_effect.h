// Makes a camera's picture of a room a small map: cut to the room's shape, softened, with the people's marks on top.
//
// What a room has on the layer "MiniMapMask" is its shape; a room without any is shown whole. Marks are on the layer
// "ShowOnMiniMap".
#pragma once

#include "engine/graphics/camera.h"
#include "framework/names.h"

namespace QV {

class MiniMapPostEffect : public Component {
 public:
  std::string shader = "miniMap", colorShader = "silhouette";  // of the picture; of the shape
  int downSample = 1;                                          // halvings of the screen's size
  float samplerScale = 1.8f;                                   // how far it is softened, pixels
  RECORD(MiniMapPostEffect, shader, colorShader, downSample, samplerScale)

  Ref<Camera> colorCamera, mapIcoCamera;

  void OnStart() override;

 private:
  void Render();  // just before the map's camera draws
  std::shared_ptr<Material> material_;
};

}  // namespace QV
