#include "menus/save/ui_animation_save.h"

#include "ui/screen/ui_service.h"

namespace QV {

void UIAnimationSave::Init(const Value::List& data) {
  UIBase::Init(data);
  Run(CloseSoon());
}

Routine UIAnimationSave::CloseSoon() {
  co_await Seconds{1};
  UIService::Instance()->CloseUI(this);
}

}  // namespace QV
