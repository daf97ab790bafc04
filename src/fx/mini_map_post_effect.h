// Turns a camera's picture of a room into a mini map: cut to the room's shape, softened, with the marks of people on
// top.
//
// The room's shape is what lies on the layer "MiniMapMask"; without any, the whole room is shown. Marks are on the
// layer "ShowOnMiniMap".
#pragma once

#include "engine/graphics/camera.h"
#include "framework/names.h"

namespace QV {

class MiniMapPostEffect : public Component {
 public:
  std::string colorShader = "silhouette";  // draws the shape
  int downSample = 1;                      // halvings of the screen's size
  float samplerScale = 1.8f;               // pixels that it is softened by, each time
  int iteration = 1;                       // times that it is softened, beyond the first
  RECORD(MiniMapPostEffect, colorShader, downSample, samplerScale, iteration)

  Ref<Camera> colorCamera, mapIcoCamera;

  void OnStart() override;

 private:
  void Render();  // just before the map's camera draws
  std::shared_ptr<Material> material_;
};

// Keeps two textures of the room's shape, for others to show. Its camera's own picture does not change.
class MiniMapBaseCamera : public Component {
 public:
  std::string colorShader = "silhouette";
  int downSample = 1;
  RECORD(MiniMapBaseCamera, colorShader, downSample)

  Ref<Camera> colorCamera;
  std::shared_ptr<Texture> renderTexture, renderTexture2;

  void OnStart() override;

 private:
  void Render();
};

// Marks the camera that draws the shape. It has no effect.
class PostEffectCullMask : public Component {
 public:
  RECORD(PostEffectCullMask)
  Ref<Camera> basecamera;
  void OnStart() override;
};

}  // namespace QV
