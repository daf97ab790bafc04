// Boxes that tell of precious things that he got, one after the other. They belong to the running game.
#pragma once

#include <deque>
#include <functional>

#include "framework/names.h"

struct ItemTable;

namespace QV {

class ItemBoxes : public Component {
 public:
  RECORD(ItemBoxes)
  void Show(const ItemTable& item, std::function<void()> read);

 private:
  void ShowNext();
  void Finish();
  std::deque<std::pair<const ItemTable*, std::function<void()>>> waiting_;  // the first is shown
};

}  // namespace QV
