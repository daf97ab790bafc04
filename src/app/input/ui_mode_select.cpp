#include "app/input/ui_mode_select.h"

#include "engine/core/patch.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/ui/screen_root.h"
#include "framework/helper/ld_utils.h"
#include "framework/logger.h"

namespace QV {

REGISTER(UIModeSelect)

namespace {
constexpr Vec2 kLayout{1280, 960};
constexpr Vec2 kPixelPerfect{1024, 768};
constexpr float kNarrow = 1.4f;  // width to height
}  // namespace

void UIModeSelect::OnStart() {
  PATCHABLE(UIModeSelect::OnStart);
  FitScreens();
  LowerResolution();
}

void UIModeSelect::FitScreens() {
  PATCHABLE(UIModeSelect::FitScreens);
  auto* root = object().InParents<ScreenRoot>();
  if (!root) return;
  const Vec2 screen = ScreenSize();
  const bool pixelPerfect = screen == kPixelPerfect;
  root->layout = pixelPerfect ? screen : kLayout;
  if (pixelPerfect || !root->camera || screen.x / screen.y >= kNarrow) return;
  // The layout from side to side, with bars above and below.
  const float height = std::min(screen.x / kLayout.x * kLayout.y / screen.y, 1.0f);
  root->camera->viewport = {0, (1 - height) / 2, 1, height};
}

// Phones with more pixels than they can draw in time. Only their shell knows a channel.
void UIModeSelect::LowerResolution() {
  PATCHABLE(UIModeSelect::LowerResolution);
  const Vec2 screen = ScreenSize();
  if (screen.y <= kLayout.y) return;
  const Value channel = LDUtils::callAndroidJava("getChannelID");
  if (channel.Empty()) return;
  QVLogger::Log("ChannelID = " + channel.ToText());
  const int height = static_cast<int>(screen.y >= 2 * kLayout.y ? screen.y / 2 : kLayout.y);
  resolution_ = {static_cast<int>(static_cast<float>(height) * screen.x / screen.y), height};
  application::SetResolution(resolution_, true);
  Log("SetReolution " + std::to_string(resolution_.width) + " " + std::to_string(resolution_.height));
}

void UIModeSelect::OnPause(bool paused) {
  PATCHABLE(UIModeSelect::OnPause, paused);
  if (paused || resolution_.height == 0) return;
  application::SetResolution(resolution_, true);
  Log("The resolution is " + std::to_string(resolution_.width) + " " + std::to_string(resolution_.height) +
      " again.");
}

}  // namespace QV
