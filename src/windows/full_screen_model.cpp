#include "windows/full_screen_model.h"

#include "engine/graphics/screen.h"
#include "windows/window_manager.h"

namespace Lodra {

constexpr float kNarrowAspect = 4.0f / 3, kAspectRange = 0.44583333f;

void FullScreenModelResorutionAdapter::OnStart() { setScale(); }

void FullScreenModelResorutionAdapter::setScale() {
  if (!UIWindowManager::getInstance()) return;
  const Vec2 screen = ScreenSize();
  const float wide = std::clamp((screen.x / screen.y - kNarrowAspect) / kAspectRange, 0.0f, 1.0f);
  Vec3 scale = _scaleof_960_640;
  scale.x = Lerp(scale.x, _scaleof_1136_640.x, wide);
  object().SetLocalScale(scale);
}

}  // namespace Lodra
