// Pictures of single layers that the scene's camera lays over its own.
#pragma once

#include "engine/graphics/camera.h"
#include "framework/names.h"

namespace QV {

// A soft light around whatever is on the layer "Additional".
class OutlinePostEffect : public Component {
 public:
  std::string outlineShader = "silhouette";
  float samplerScale = 1;  // pixels that it is softened by, each time
  int downSample = 1;      // halvings of the screen's size
  int iteration = 3;       // times that it is softened, beyond the first
  RECORD(OutlinePostEffect, outlineShader, samplerScale, downSample, iteration)

  Ref<Camera> additionalCam;
  std::shared_ptr<Texture> light;  // alone, as it was drawn last

  bool Draw();  // false when there is nothing to outline
  void OnEnable() override;

 private:
  std::shared_ptr<Material> soften_;
};

// People are darker where they stand in the shade of a room: where the layer "ShadowOnRole" lies over "Role".
class ShadowOnRolePostEffect : public Component {
 public:
  int downSample = 1;
  RECORD(ShadowOnRolePostEffect, downSample)

  Ref<Camera> shadowcam, rolecam;

  bool Draw();  // into the targets of both; false when the room has no such shade
  void OnStart() override;
};

}  // namespace QV
