#include "ui/uihm_utils.h"

#include "engine/core/patch.h"
#include "engine/input/input.h"
#include "engine/ui/pointer.h"
#include "engine/ui/screen_root.h"

namespace QV {

bool UIHMUtils::isMouseOverUI() {
  PATCHABLE_STATIC(UIHMUtils::isMouseOverUI);
  return isOverUI(input::MousePosition());
}

bool UIHMUtils::isOverUI(Vec2 position) {
  PATCHABLE_STATIC(UIHMUtils::isOverUI, position);
  const PointerTarget* front = pointers::FrontAt(position);
  return front && front->object().InParents<ScreenRoot>();
}

}  // namespace QV
