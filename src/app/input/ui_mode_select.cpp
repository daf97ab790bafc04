/*
 * Reduces the height the screen is drawn at when the component starts, and sets the same size
 * again on each resume.
 */
#include "app/input/ui_mode_select.h"

#include "engine/graphics/screen.h"
#include "framework/helper/ld_utils.h"
#include "framework/logger.h"

namespace QV {

namespace {
constexpr float kHeight = 960;  // that any phone can draw
}  // namespace

void UIModeSelect::OnStart() { LowerResolution(); }

// Changes only phones: their application alone returns a channel.
void UIModeSelect::LowerResolution() {
  const Vec2 screen = ScreenSize();
  if (screen.y <= kHeight) return;
  const Value channel = LDUtils::callAndroidJava("getChannelID");
  if (channel.Empty()) return;
  QVLogger::Log("ChannelID = " + channel.ToText());
  // A height of 2400 becomes 1200 and one of 1600 becomes 960, so the result is never below
  // kHeight. The width keeps the proportions: 1080 × 2400 gives 540 × 1200.
  const int height = static_cast<int>(screen.y >= 2 * kHeight ? screen.y / 2 : kHeight);
  resolution_ = {static_cast<int>(static_cast<float>(height) * screen.x / screen.y), height};
  application::SetResolution(resolution_);
  Log("SetReolution " + std::to_string(resolution_.width) + " " + std::to_string(resolution_.height));
}

void UIModeSelect::OnPause(bool paused) {
  // The height is 0 when LowerResolution left the screen as it was.
  if (paused || resolution_.height == 0) return;
  application::SetResolution(resolution_);
  Log("The resolution is " + std::to_string(resolution_.width) + " " + std::to_string(resolution_.height) +
      " again.");
}

}  // namespace QV
