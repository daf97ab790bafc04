// Items, and the bag.
#pragma once

#include "data/enums/names.h"
#include "data/record.h"

struct ItemTable;

namespace QV {

// A number of pieces of one item.
struct ItemData : ClonableObject {
  std::uint32_t itemId = 0;
  std::string name;
  int num = 0;
  EItemType itemType = {};

  const ItemTable* itemTable = nullptr;  // not stored: the item's row, once somebody looked it up
  RECORD(ItemData, itemId, name, num, itemType)

  static std::shared_ptr<ItemData> Create(std::uint32_t itemId, int num, EItemType itemType);

  std::string GetItemName() const;  // of gold and experience: that word; empty for an unknown item
};

// What the player owns, by item. Changing it looks up names in the item table.
struct BagData : engine::Record {
  engine::Dictionary<std::uint32_t, std::shared_ptr<ItemData>> items;
  RECORD(BagData, items)

  void AddItem(const ItemData& itemData);          // keeps a copy
  bool RemoveItem(std::uint32_t itemId, int num);  // false when there was less; then all are gone
  void ChangeItem(std::uint32_t itemId, int num, EItemType itemType);
};

}  // namespace QV
