// Shows boxes for precious items that the player got, one after another. A component of the running game.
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
  std::deque<std::pair<const ItemTable*, std::function<void()>>> waiting_;  // the first one is on the screen
};

}  // namespace QV
