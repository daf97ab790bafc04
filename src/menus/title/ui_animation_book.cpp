#include "menus/title/ui_animation_book.h"

#include "engine/core/patch.h"

namespace QV {

REGISTER(UIAnimationBook)

UIAnimationBookMediator::UIAnimationBookMediator(Component* viewComponent) : Mediator(NAME, viewComponent) {
  PATCHABLE_NEW(UIAnimationBookMediator, viewComponent);
}

std::vector<std::string> UIAnimationBookMediator::ListNotificationInterests() const {
  PATCHABLE(UIAnimationBookMediator::ListNotificationInterests);
  return {};
}

void UIAnimationBookMediator::HandleNotification(const Notification& notification) {
  PATCHABLE(UIAnimationBookMediator::HandleNotification, notification);
}

void UIAnimationBook::Init(const Value::List& data) {
  PATCHABLE(UIAnimationBook::Init, data);
  CurMediator = std::make_shared<UIAnimationBookMediator>(this);
  UIBase::Init(data);
  const float scale = data.size() < 2 || data[1].As<int>() != 0 ? 1 : 0;
  object().SetLocalScale({scale, scale, scale});
  const bool isMale = data.empty() || data[0].As<bool>();
  male->SetActive(isMale);
  female->SetActive(!isMale);
}

}  // namespace QV
