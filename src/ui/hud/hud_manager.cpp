#include "ui/hud/hud_manager.h"

#include "engine/core/log.h"

namespace QV {

REGISTER(HudManager)

void HudManager::NewText(const std::string& text, Object* trans, const Color& color, int size, float speed,
                         float yAcceleration, float yAccelerationScaleFactor, HudGuidance movement) {
  PATCHABLE(HudManager::NewText, text, maybe(trans), color, size, speed, yAcceleration,
            yAccelerationScaleFactor, movement);
  NotBuilt("HudManager::NewText");
}

}  // namespace QV
