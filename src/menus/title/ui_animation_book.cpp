#include "menus/title/ui_animation_book.h"

namespace QV {

void UIAnimationBook::Init(const Value::List& data) {
  CurMediator = std::make_shared<Mediator>("UIAnimationBookMediator", this);  // only one is open at a time
  UIBase::Init(data);
  SetScale(object(), data.size() < 2 || data[1].As<int>() != 0 ? 1 : 0);
  const bool isMale = data.empty() || data[0].As<bool>();
  male->SetActive(isMale);
  female->SetActive(!isMale);
}

}  // namespace QV
