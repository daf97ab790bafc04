// A number of pieces of one item.
#pragma once

#include "data/enums/game.h"
#include "data/record.h"

struct ItemTable;

namespace QV {

struct ItemData : ClonableObject {
  std::uint32_t itemId = 0;
  std::string name;
  int num = 0;
  EItemType itemType = EItemType::None;

  // Not stored.
  EItemType selectedItemType = EItemType::None;
  engine::Dictionary<int, std::string> itemNameDic;
  const ItemTable* itemTable = nullptr;  // the item's row, once somebody looked it up
  RECORD(ItemData, itemId, name, num, itemType)

  static std::shared_ptr<ItemData> Create(std::uint32_t itemId, int num, EItemType itemType);

  std::string GetItemName() const;  // of gold and experience: that word; empty for an unknown item
};

}  // namespace QV
