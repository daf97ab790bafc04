#include "ui/screen/ui_option.h"

#include "engine/core/log.h"
#include "engine/ui/widget.h"
#include "framework/helper/text.h"
#include "ui/screen/widgets.h"

namespace QV {

// Layout units.
constexpr int kRowHeight = 80, kLetterWidth = 40, kMarginX = 80, kMarginY = 20;

UIInteractive* UIOption::CreateOption(const std::string& name) {
  if (!itemTemplate->Get<UIInteractive>()) {
    LogError(object().name + " has no pattern for its options");
    return nullptr;
  }
  Object* item = CloneEntry(*itemTemplate, itemParent.get());
  SetText(item, "name", name);
  maxBorderWidth = std::max(maxBorderWidth, static_cast<int>(Utf16(name).size()) * kLetterWidth + kMarginX);
  itemList.push_back(item);
  ArrangeOption();
  auto* cell = item->Get<UIInteractive>();
  cell->y = static_cast<int>(itemList.size()) - 1;
  return cell;
}

void UIOption::ArrangeOption() {
  const int height = static_cast<int>(itemList.size()) * kRowHeight;
  float y = static_cast<float>(height - kRowHeight) / 2;
  for (const Ref<Object>& item : itemList) {
    if (item) item->SetLocalPosition({0, y});
    y -= kRowHeight;
  }
  if (auto* border = object().Find<Widget>("border"))
    border->SetSize(static_cast<float>(maxBorderWidth), static_cast<float>(height + kMarginY));
}

void UIOption::Clear() {
  DestroyChildren(*itemParent);
  itemList.clear();
  maxBorderWidth = 0;
}

}  // namespace QV
