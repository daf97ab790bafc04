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
  std::string colorShader = "silhouette";  // of the shape
  int downSample = 1;                      // halvings of the screen's size
  float samplerScale = 1.8f;               // how far it is softened, pixels,
  int iteration = 1;                       // and how often, beyond the first time
  RECORD(MiniMapPostEffect, colorShader, downSample, samplerScale, iteration)

  Ref<Camera> colorCamera, mapIcoCamera;

  void OnStart() override;

 private:
  void Render();  // just before the map's camera draws
  std::shared_ptr<Material> material_;
};

// Keeps two pictures of the room's shape, for whoever wants to show it; its camera's own picture stays as it is.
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

// Marks the camera of the shape. It changes nothing.
class PostEffectCullMask : public Component {
 public:
  RECORD(PostEffectCullMask)
  Ref<Camera> basecamera;
  void OnStart() override;
};

}  // namespace QV
