/*
 * Keeps the bag, the traders' stocks and the strengthening trees, with lookups by id. The bag
 * clones an item that is new to it, so the caller's object stays separate, and merely raises the
 * count of one it has. RemoveItem and ChangeItem drop an entry whose count falls to zero or below.
 */
#include "data/items/items.h"

#include "data/enums/game.h"
#include "data/items/slots.h"
#include "data/items/strengthening.h"
#include "data/items/trade.h"
#include "data/lookup.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"

namespace QV {

REGISTER(PocketInfo, OrnamentInfo, DealInfo, DealData)
REGISTER(Equip, MaterialItem, EquipStrengthen, EquipStrengthenConfig, EquipStrengthenData)

static std::string NameOf(std::uint32_t itemId) {
  const auto* row = ConfigDataManager::GetDataById<ItemTable>(itemId);
  return row ? row->name : std::string();
}

std::shared_ptr<ItemData> ItemData::Create(std::uint32_t itemId, int num, EItemType itemType) {
  auto item = std::make_shared<ItemData>();
  item->itemId = itemId;
  item->num = num;
  item->itemType = itemType;
  return item;
}

std::string ItemData::GetItemName() const {
  // Gold and experience take the name of their enum member, whatever their itemId.
  return itemType == EItemType::金币 || itemType == EItemType::经验 ? nameOf(itemType) : NameOf(itemId);
}

void BagData::AddItem(const ItemData& itemData) {
  // A null pointer here means a new id. Its clone has no itemTable, since that field is not
  // stored.
  auto& item = items[itemData.itemId];
  if (item)
    item->num += itemData.num;
  else
    item = std::static_pointer_cast<ItemData>(itemData.DepthClone());
  item->name = NameOf(itemData.itemId);
}

void BagData::ChangeItem(std::uint32_t itemId, int num, EItemType itemType) {
  // The number replaces the count instead of adding to it: 2 turns 5 pieces into 2.
  if (num <= 0) {
    items.erase(itemId);
    return;
  }
  auto& item = items[itemId];
  if (!item) {
    item = ItemData::Create(itemId, num, itemType);
    item->name = NameOf(itemId);
  }
  item->num = num;
}

bool BagData::RemoveItem(std::uint32_t itemId, int num) {
  const auto item = data::Lookup(items, itemId);
  if (!item) return false;
  // The local pointer outlives the erase, so the count can still be tested: 3 - 5 = -2 gives
  // false, 3 - 3 = 0 gives true.
  item->num -= num;
  if (item->num <= 0) items.erase(itemId);
  return item->num >= 0;
}

std::shared_ptr<DealInfo> DealData::GetInfo(int characterId) {
  auto& info = data[characterId];
  if (!info) info = std::make_shared<DealInfo>();
  return info;
}

// --- Strengthening

std::shared_ptr<EquipStrengthen> EquipStrengthenConfig::GetEquipStrengthen(int id) const {
  return data::FindBy(list, &EquipStrengthen::id, id);
}

int EquipStrengthenConfig::GetIndexById(int id) const {
  return data::IndexBy(list, &EquipStrengthen::id, id);
}

// Gaps are filled first: ids 1, 2 and 4 give 3.
int EquipStrengthenConfig::GetNewId() const { return data::FreeId(1, list, &EquipStrengthen::id); }

std::shared_ptr<EquipStrengthenConfig> EquipStrengthenData::GetConfig(std::uint32_t equipId) const {
  // The member data hides the namespace here, hence the leading colons.
  return ::data::Lookup(data, equipId);
}

}  // namespace QV
