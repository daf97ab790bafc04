/*
 * Copies pixels off the screen or out of a camera's target texture, crops them where asked, and
 * writes them as PNG. The screen routines first wait for the end of the frame, while CameraCapture
 * draws the camera at once into a texture of its own. Every file goes through Save, which decides
 * whether the name may be written and logs the outcome. A picture that could not be read or
 * cropped is passed on as null and ends as a failed save.
 */
#include "framework/geometry/screen_tool.h"

#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "framework/timer_service.h"

namespace QV {
namespace {

// The result has the size of rect even where rect reaches past the picture; those pixels are 0.
// With x = -2 and width = 5, two columns of zeros come before columns 0 to 2. Fractions are cut
// off, and an empty rect gives null.
std::shared_ptr<Texture> Cut(const Texture& picture, const Rect& rect) {
  const int left = static_cast<int>(rect.x), bottom = static_cast<int>(rect.y);
  const int width = static_cast<int>(rect.width), height = static_cast<int>(rect.height);
  if (width <= 0 || height <= 0) return nullptr;
  const std::vector<std::uint32_t>& from = picture.pixels();
  std::vector<std::uint32_t> pixels;
  for (int y = bottom; y < bottom + height; ++y)
    for (int x = left; x < left + width; ++x) {
      const bool inside = x >= 0 && y >= 0 && x < picture.width() && y < picture.height();
      pixels.push_back(inside ? from[static_cast<std::size_t>(y) * picture.width() + x] : 0);
    }
  return std::make_shared<Texture>(width, height, std::move(pixels));
}

// Scripts choose the file: a picture may replace an older one, but nothing else. None becomes a hidden file: with one
// named .xsessionrc, the player could no longer log in.
bool Save(const std::shared_ptr<Texture>& picture, const std::string& fileName) {
  std::string old;
  // A file that does not exist yet leaves this false, so new names are allowed.
  const bool isOther = ReadFile(fileName, old) && !old.starts_with("\x89PNG");
  const bool isHidden = std::filesystem::path(fileName).filename().string().starts_with('.');
  const bool saved = picture && !isOther && !isHidden && WritePng(*picture, fileName);
  if (saved)
    Log("截取了一张图片: " + fileName);
  else
    LogError("No picture could be written to " + fileName);
  return saved;
}

}  // namespace

void ScreenTool::ScreenShotFile(const std::string& fileName) {
  TimerService::Instance()->Run(ScreenShotTex(fileName));
}

// The name and the callback are taken by value because the routine continues after its caller has
// returned; a reference could dangle by then.
Routine ScreenTool::ScreenShotTex(std::string fileName, CallBack callBack) {
  co_await EndOfFrame{};
  if (Save(ReadScreen(), fileName) && callBack) callBack();
}

Routine ScreenTool::ScreenCapture(Rect rect, std::string fileName, CallBack callBack) {
  co_await EndOfFrame{};
  const auto screen = ReadScreen();
  if (Save(screen ? Cut(*screen, rect) : nullptr, fileName) && callBack) callBack();
}

std::shared_ptr<Texture> ScreenTool::CameraCapture(Camera* camera, Rect rect, const std::string& fileName) {
  PATCHABLE(ScreenTool::CameraCapture, camera, rect, fileName);
  camera->object().SetActive(true);
  const auto target = Texture::Target(static_cast<int>(rect.width), static_cast<int>(rect.height));
  camera->target = target;
  camera->DrawNow();
  camera->target = nullptr;
  const auto seen = ReadPicture(*target);
  auto picture = seen ? Cut(*seen, rect) : nullptr;
  if (!fileName.empty()) Save(picture, fileName);
  return picture;
}

}  // namespace QV
