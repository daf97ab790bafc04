// What the player owns. Everything he gets or gives goes through here, so that the screen shows it and the story hears
// of it:
//
//   GameFacade::GetBagMgr()->IncreaseItemInBag(40, 1, EItemType::消耗);
//
// Gold and experience are given in the same way, but are no items: they go to the purse and to the characters.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "data/items/items.h"
#include "story/host/game_facade.h"

struct ConsumeTable;

namespace QV {

struct DropConfig;

class BagMgr : public SubMgr {
 public:
  using Items = std::vector<std::shared_ptr<ItemData>>;

  void IncreaseItemInBag(std::uint32_t itemId, int num, EItemType itemType);
  void IncreaseItemsInBag(const Items& itemDatas);
  // The same, after the player has seen them in a box and closed it.
  void IncreaseItemsWithBox(const Items& itemDatas);
  // True when there was enough. Whoever lacks some loses what he has. Always false for gold, which may be owed.
  bool DecreaseItemInBag(std::uint32_t itemId, int num, EItemType itemType);

  // What the player pays and what he gets, gold too, change in one step, or nothing does: false when he lacks any of it,
  // and when he would have more of something than can be counted. He is told of what he gets.
  bool Exchange(const Items& given, const Items& got);

  // The hero uses one, and it is gone. False when it would do nothing for him now; he is told why.
  bool UseItemById(std::uint32_t itemId);

  // --- What lies on the ground, for whoever touches it
  using Drops = std::vector<std::shared_ptr<DropConfig>>;
  Items GetItemDrop(const Drops& dropConfigs) const;  // one set, by chance and weight
  // Without an offset they lie where they fell, and with one about there. The parent's end is theirs.
  void DropItems(Object* itemParent, const Drops& dropConfigs, Vec3 dropPos, std::optional<Vec3> dropOffset);
  void DropItems(Object* itemParent, const Items& itemDatas, Vec3 dropPos, std::optional<Vec3> dropOffset);
  void ShowItemHud(Object* transform, const std::shared_ptr<ItemData>& itemData);  // floats up from there

  // --- What there is
  bool HasItem(std::uint32_t itemId, int itemCount) const;                    // at least so many; 0: any
  std::shared_ptr<ItemData> GetItemData(std::uint32_t itemId) const;          // null when there is none
  Items GetItemListByIdList(const std::vector<std::uint32_t>& idList) const;  // in the order of the bag
  Items GetItemListByType(EItemType itemType) const;
  Items GetALLItemList() const;

 private:
  BagData* Bag() const;  // null without a save
  bool CanExchange(const Items& given, const Items& got) const;
  void HandleIncreaseItem(const std::shared_ptr<ItemData>& itemData);
  void Keep(const ItemData& itemData);            // he has it from here on
  void TakeNewWeapon(std::uint32_t itemId);       // in his hand, where there is none
  void Present(const ItemData& itemData);         // he sees it, and the story hears of it
  void FinishIncreaseItem(std::uint32_t itemId);  // it is in the bag: the story goes on

  // What using an item does, each by its row
  struct Use;
  static const Use kUses[];
  bool HandleHp(const ConsumeTable& consumeTable);
  bool HandleAtk(const ConsumeTable& consumeTable);
  bool HandleKe(const ConsumeTable& consumeTable);
  bool HandleBuff(const ConsumeTable& consumeTable);
  bool HandleReturn(const ConsumeTable& consumeTable);
};

}  // namespace QV
