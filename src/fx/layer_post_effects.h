// Pictures of single layers that the scene's camera lays over its own.
#pragma once

#include "engine/graphics/camera.h"
#include "framework/names.h"

namespace QV {

// A soft light around everything on the layer "Additional".
class OutlinePostEffect : public Component {
 public:
  std::string outlineShader = "silhouette";
  float samplerScale = 1;  // pixels that it is softened by, each time
  int downSample = 1;      // halvings of the screen's size
  int iteration = 3;       // times that it is softened, beyond the first
  RECORD(OutlinePostEffect, outlineShader, samplerScale, downSample, iteration)

  Ref<Camera> additionalCam;
  std::shared_ptr<Texture> light;  // the light alone, from the last Draw

  bool Draw();  // false when there is nothing to outline
  void OnEnable() override;

 private:
  std::shared_ptr<Material> soften_;
};

// Darkens people in the shade of a room: where the layer "ShadowOnRole" lies over "Role".
class ShadowOnRolePostEffect : public Component {
 public:
  int downSample = 1;
  RECORD(ShadowOnRolePostEffect, downSample)

  Ref<Camera> shadowcam, rolecam;

  bool Draw();  // draws into the targets of both cameras; false when the room has no such shade
  void OnStart() override;
};

}  // namespace QV
