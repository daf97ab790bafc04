#include "data/items/item_data.h"
#include "engine/core/patch.h"

namespace QV {

REGISTER(ItemData)

std::shared_ptr<ItemData> ItemData::Create(std::uint32_t itemId, int num, EItemType itemType) {
  PATCHABLE_STATIC(ItemData::Create, itemId, num, itemType);
  auto item = std::make_shared<ItemData>();
  item->itemId = itemId;
  item->num = num;
  item->itemType = itemType;
  return item;
}

}  // namespace QV
