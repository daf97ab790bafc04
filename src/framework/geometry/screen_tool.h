// Saves what the player or a camera sees as PNG files. Each file is logged. Without a drawing device there
// are no files.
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

  // Saves the whole screen, after this frame is drawn.
  void ScreenShotFile(const std::string& fileName);
  // The same as a routine that the caller runs. Calls callBack once the file is written, and never when that fails.
  Routine ScreenShotTex(std::string fileName, CallBack callBack = {});
  // The same for a part of the screen, in pixels.
  Routine ScreenCapture(Rect rect, std::string fileName, CallBack callBack = {});
  // Returns what the camera sees now, in a picture of that size. Activates the camera's object and leaves it
  // active. Writes a file only when fileName is not empty.
  std::shared_ptr<Texture> CameraCapture(Camera* camera, Rect rect, const std::string& fileName = {});
};

}  // namespace QV
