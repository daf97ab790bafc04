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

  const ItemTable* itemTable = nullptr;  // not stored; null until looked up
  RECORD(ItemData, itemId, name, num, itemType)

  static std::shared_ptr<ItemData> Create(std::uint32_t itemId, int num, EItemType itemType);

  // For gold and experience, the name of their kind; empty for an unknown item.
  std::string GetItemName() const;
};

// What the player owns, by item id. Changes take the names from the item table.
struct BagData : engine::Record {
  engine::Dictionary<std::uint32_t, std::shared_ptr<ItemData>> items;
  RECORD(BagData, items)

  void AddItem(const ItemData& itemData);          // keeps a copy
  bool RemoveItem(std::uint32_t itemId, int num);  // false when there were fewer; all are removed then
  void ChangeItem(std::uint32_t itemId, int num, EItemType itemType);
};

}  // namespace QV
