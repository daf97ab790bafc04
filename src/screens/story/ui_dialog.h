// The dialogue screen.
#pragma once

#include <memory>
#include <vector>

#include "data/items/items.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UIDialog : public UIBase {
 public:
  RECORD(UIDialog)

  // What missions gave meanwhile; the player gets it when the dialogue is over. The last one decides about the box.
  void AddRewardItems(const std::vector<std::shared_ptr<ItemData>>& items, bool showRewardBox);
};

}  // namespace QV
