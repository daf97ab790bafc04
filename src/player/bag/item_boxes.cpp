#include "player/bag/item_boxes.h"

#include "data/tables/items.h"
#include "data/text/localization_service.h"
#include "framework/timer_service.h"
#include "ui/screen/ui_service.h"

namespace QV {

void ItemBoxes::Show(const ItemTable& item, std::function<void()> read) {
  waiting_.emplace_back(&item, std::move(read));
  if (waiting_.size() == 1) ShowNext();
}

void ItemBoxes::ShowNext() {
  if (waiting_.empty()) return;
  const ItemTable& item = *waiting_.front().first;
  LocalizationService& words = *LocalizationService::Instance();
  UIService::Instance()->ShowGlobalTip(
      words.Translate("获得") + words.Translate(item.name), words.Translate(item.describe),
      [self = Ref(this)] {
        if (self) self->Finish();
      },
      nullptr, false, "Texture\\物品图标\\" + item.iconName + ".png");
}

void ItemBoxes::Finish() {
  if (waiting_.empty()) return;
  waiting_.front().second();  // the callback may add more boxes
  waiting_.pop_front();
  After(0, this, [this] { ShowNext(); });  // wait until this box has closed
}

}  // namespace QV
