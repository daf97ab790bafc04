#include "ui/uihm_utils.h"

#include "engine/ui/controls.h"
#include "engine/ui/gui.h"
#include "engine/ui/screen_root.h"

namespace QV {

bool UIHMUtils::isMouseOverUI() { return isOverUI(input::MousePosition()); }

bool UIHMUtils::isOverUI(Vec2 position) {
  const PointerTarget* front = pointers::FrontAt(position);
  return front && front->object().InParents<ScreenRoot>();
}

const input::Pointer* UIHMUtils::FreeFinger() {
  for (const input::Pointer& finger : input::Touches())
    if (finger.held && pointers::IsFree(finger.id) && !gui::Covers(finger.position) &&
        !isOverUI(finger.position))
      return &finger;
  return nullptr;
}

void UIHMUtils::setButtonEnable(Object* btn, bool enable) {
  PATCHABLE_STATIC(UIHMUtils::setButtonEnable, btn, enable);
  const float red = enable ? 1 : greyRedColor;
  if (auto* button = btn->Get<Button>())
    for (Color* look : {&button->normal, &button->hovered, &button->pressed, &button->disabled})
      look->r = red;
  for (Widget* widget : btn->InChildren<Widget>(true))
    if (!dynamic_cast<Label*>(widget)) widget->color.r = red;
  if (auto* target = btn->Get<PointerTarget>()) target->SetEnabled(enable);
}

}  // namespace QV
