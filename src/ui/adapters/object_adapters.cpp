/*
 * Scales an object once, at its creation, in touch mode, and restarts tweens when their object is
 * enabled, passing over those that are still enabled.
 */
#include "ui/adapters/object_adapters.h"

#include "data/config/qv_config.h"
#include "engine/ui/tween.h"

namespace QV {

void AdapterMobile::OnCreate() {
  if (QVConfig::IsTouchMode()) object().SetLocalScale({mobileScale, mobileScale, mobileScale});
}

void TweenReplayer::OnEnable() {
  for (Component* component : object().components()) {
    auto* tween = dynamic_cast<Tween*>(component);
    if (!tween || tween->enabled()) continue;
    tween->ResetToBeginning();
    tween->PlayForward();
  }
}

}  // namespace QV
