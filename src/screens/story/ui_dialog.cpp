#include "screens/story/ui_dialog.h"

#include "engine/core/log.h"

namespace QV {

REGISTER(UIDialog)

void UIDialog::AddRewardItems(const std::vector<std::shared_ptr<ItemData>>& items, bool showRewardBox) {
  PATCHABLE(UIDialog::AddRewardItems, items, showRewardBox);
  NotBuilt("UIDialog");
}

}  // namespace QV
