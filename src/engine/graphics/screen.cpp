#include "engine/graphics/screen.h"

#include "engine/core/glide.h"
#include "engine/core/run.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/device.h"
#include "engine/graphics/fade.h"
#include "engine/graphics/passes.h"

namespace engine {
namespace {

struct {
  int width = 1280, height = 720;
  std::shared_ptr<Texture> picture;
  Token drawing;
  bool whenRead = false;
} screen;
const PerRun perRun(screen.width, screen.height);

bool CoversScreen(const Camera& camera) { return !camera.target && camera.clears; }

void DrawFrame() {
  const auto picture = ScreenPicture();
  const Rect all{0, 0, ScreenSize().x, ScreenSize().y};
  if (!device::UploadExpected()) device::MakeProgramAhead();
  const std::vector<Camera*> cameras = Camera::All();
  const auto first = std::ranges::find_if(cameras, [](const Camera* camera) { return !camera->target; });
  if (first == cameras.end() || !CoversScreen(**first)) {
    device::DrawInto(*picture, all);
    device::Clear({0, 0, 0, 1});
  }
  WithDrawnPositions([&] {
    for (Camera* camera : cameras) camera->DrawNow();
  });
  DrawFades(*picture);
  device::EndFrame();
  TidyTargets();
  device::ForgetUnusedPicture();
  device::ForgetUnusedProgram();
}

}  // namespace

Vec2 ScreenSize() { return {static_cast<float>(screen.width), static_cast<float>(screen.height)}; }

void SetScreenSize(int width, int height) {
  screen.width = std::max(width, 1);
  screen.height = std::max(height, 1);
}

const std::shared_ptr<Texture>& ScreenPicture() {
  if (!screen.picture || screen.picture->width() != screen.width || screen.picture->height() != screen.height)
    screen.picture = Texture::Target(screen.width, screen.height);
  return screen.picture;
}

bool StartDrawing() {
  StopDrawing();
  if (!device::Start()) return false;
  screen.drawing = World::Get().Join(Phase::Draw, [] {
    constexpr std::uint64_t kIntervalFrames = 30;  // a multiple of the small map's interval
    if (!screen.whenRead || World::Get().FrameCount() % kIntervalFrames == 0) DrawFrame();
  });
  return true;
}

void DrawWhenRead(bool on) { screen.whenRead = on; }

void StopDrawing() {
  screen.drawing.Remove();
  screen.whenRead = false;
  screen.picture.reset();
  device::Stop();
}

void FillWindow() {
  if (device::Running()) device::FillWindow(ScreenPicture());
}

std::shared_ptr<Texture> ReadPicture(const Texture& target) {
  if (!device::Running()) return nullptr;
  return std::make_shared<Texture>(target.width(), target.height(), device::Read(target));
}

std::shared_ptr<Texture> ReadScreen() {
  constexpr int kFrames = 2;  // mirrors show the frame before
  for (int i = 0; i < kFrames && device::Running() && screen.whenRead; ++i) DrawFrame();
  return ReadPicture(*ScreenPicture());
}

}  // namespace engine
