// Pictures of what the player or a camera sees, as PNG files. Each file is announced in the log; without a
// drawing device there is none.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/routine.h"
#include "engine/graphics/texture.h"
#include "framework/singleton.h"

namespace engine {
class Camera;
}

namespace QV {

class ScreenTool : public Singleton<ScreenTool> {
 public:
  using CallBack = std::function<void()>;

  // The whole screen, once this frame is drawn.
  void ScreenShotFile(const std::string& fileName);
  // The same for a caller who runs it and wants to know when it is done; a picture that cannot be written never is.
  Routine ScreenShotTex(std::string fileName, CallBack callBack = {});
  Routine ScreenCapture(Rect rect, std::string fileName, CallBack callBack = {});  // a part of it, in pixels
  // What the camera sees now, in a picture of that size. Its object stays switched on. A file is only written
  // when it has a name.
  std::shared_ptr<Texture> CameraCapture(Camera* camera, Rect rect, const std::string& fileName = {});
};

}  // namespace QV
