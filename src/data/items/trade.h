// The stock of each trader.
#pragma once

#include "data/items/items.h"

namespace QV {

struct DealInfo : engine::Record {
  std::vector<std::shared_ptr<ItemData>> itemDatas;
  int money = 0;
  int refreshDay = 0;  // day of the last restocking
  // Goods that are never restocked. itemDatas holds the same objects.
  std::vector<std::shared_ptr<ItemData>> uniqueItemDatas;
  bool uniqueDeal = false;  // one of them was bought
  RECORD(DealInfo, itemDatas, money, refreshDay, uniqueItemDatas, uniqueDeal)
};

struct DealData : engine::Record {
  engine::Dictionary<int, std::shared_ptr<DealInfo>> data;
  RECORD(DealData, data)

  std::shared_ptr<DealInfo> GetInfo(int characterId);  // creates a missing one
};

}  // namespace QV
