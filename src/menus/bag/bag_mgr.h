// What the player owns. Everything he gets or gives goes through here, so that the screen shows it and the story hears
// of it:
//
//   GameFacade::GetBagMgr()->IncreaseItemInBag(40, 1, EItemType::消耗);
//
// Gold and experience are given in the same way, but are no items: they go to the purse and to the characters.
#pragma once

#include <memory>
#include <vector>

#include "data/items/items.h"
#include "story/host/game_facade.h"

namespace QV {

class BagMgr : public SubMgr {
 public:
  using Items = std::vector<std::shared_ptr<ItemData>>;

  void IncreaseItemInBag(std::uint32_t itemId, int num, EItemType itemType);
  void IncreaseItemsInBag(const Items& itemDatas);
  // The same, after the player has seen them in a box and closed it.
  void IncreaseItemsWithBox(const Items& itemDatas);
  // True when there was enough. Whoever lacks some loses what he has. Always false for gold, which may be owed.
  bool DecreaseItemInBag(std::uint32_t itemId, int num, EItemType itemType);

  bool HasItem(std::uint32_t itemId, int itemCount) const;                    // at least so many; 0: any
  std::shared_ptr<ItemData> GetItemData(std::uint32_t itemId) const;          // null when there is none
  Items GetItemListByIdList(const std::vector<std::uint32_t>& idList) const;  // in the order of the bag
  Items GetItemListByType(EItemType itemType) const;
  Items GetALLItemList() const;

 private:
  BagData* Bag() const;  // null without a save
  void HandleIncreaseItem(const std::shared_ptr<ItemData>& itemData);
  void FinishIncreaseItem(std::uint32_t itemId);  // it is in the bag: the story goes on
};

}  // namespace QV
