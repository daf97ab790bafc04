// The player's belongings. Every item gained or lost goes through this class, so that screens and missions are told:
//
//   GameFacade::GetBagMgr()->IncreaseItemInBag(40, 1, EItemType::消耗);
//
// Gold and experience are added the same way, but are not kept as items: they go to the purse and to the characters.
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
  // Shows the items in a box, and adds them when the player closes it.
  void IncreaseItemsWithBox(const Items& itemDatas);
  // Returns false when the bag held fewer than `num`; none are left then. Always false for gold, which may go
  // negative.
  bool DecreaseItemInBag(std::uint32_t itemId, int num, EItemType itemType);
  bool DecreaseItemInBag(const std::shared_ptr<ItemData>& itemData);

  // Trades `given` for `got`, gold included, in one step. Returns false, and changes nothing, when something is
  // missing or an amount would overflow. The player is told what he gets.
  bool Exchange(const Items& given, const Items& got);

  // Uses one item on the hero. Returns false and keeps the item when it would have no effect.
  bool UseItemById(std::uint32_t itemId);

  // --- Items on the ground
  using Drops = std::vector<std::shared_ptr<DropConfig>>;
  Items GetItemDrop(const Drops& dropConfigs) const;  // one of the sets, chosen at random by weight
  // Items slide from dropPos to about dropPos + dropOffset; without an offset they stay. They belong to itemParent
  // and are destroyed with it.
  void DropItems(Object* itemParent, const Drops& dropConfigs, Vec3 dropPos, std::optional<Vec3> dropOffset);
  void DropItems(Object* itemParent, const Items& itemDatas, Vec3 dropPos, std::optional<Vec3> dropOffset);
  // The item's name and number float up from the object.
  void ShowItemHud(Object* transform, const std::shared_ptr<ItemData>& itemData);

  // --- Contents of the bag
  bool HasItem(std::uint32_t itemId, int itemCount) const;            // at least itemCount; 0: any number
  std::shared_ptr<ItemData> GetItemData(std::uint32_t itemId) const;  // null when the bag has none
  Items GetItemListByIdList(const std::vector<std::uint32_t>& idList) const;  // in the order of the bag
  Items GetItemListByType(EItemType itemType) const;
  Items GetALLItemList() const;

 private:
  BagData* Bag() const;  // null without a save
  bool CanExchange(const Items& given, const Items& got) const;
  void HandleIncreaseItem(const std::shared_ptr<ItemData>& itemData);
  void Keep(const ItemData& itemData);            // stores it
  void TakeNewWeapon(std::uint32_t itemId);       // equips the weapon when the hero has no chosen one
  void Present(const ItemData& itemData);         // shows it to the player, then FinishIncreaseItem()
  void FinishIncreaseItem(std::uint32_t itemId);  // tells missions and dialogue

  // The effects of usable items; each returns false when it would do nothing.
  struct Use;
  static const Use kUses[];
  bool HandleHp(const ConsumeTable& consumeTable);
  bool HandleAtk(const ConsumeTable& consumeTable);
  bool HandleKe(const ConsumeTable& consumeTable);
  bool HandleBuff(const ConsumeTable& consumeTable);
  bool HandleReturn(const ConsumeTable& consumeTable);
};

}  // namespace QV
