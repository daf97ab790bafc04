#include "fx/flip_service.h"

#include "engine/core/log.h"

namespace QV {

REGISTER(FlipService)

void FlipService::Init() {
  PATCHABLE(FlipService::Init);
  NotBuilt("FlipService::Init");
}

void FlipService::FadeScreenColorIn(std::function<void()> outComplete, bool hasProgress,
                                    std::optional<Color> color) {
  PATCHABLE(FlipService::FadeScreenColorIn, outComplete, hasProgress, color);
  NotBuilt("FlipService::FadeScreenColorIn");
  if (outComplete) outComplete();
}

void FlipService::FadeScreenColorOut() {
  PATCHABLE(FlipService::FadeScreenColorOut);
  NotBuilt("FlipService::FadeScreenColorOut");
}

void FlipService::FinishProgress() {
  PATCHABLE(FlipService::FinishProgress);
  NotBuilt("FlipService::FinishProgress");
}

}  // namespace QV
