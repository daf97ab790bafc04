#include "data/items/items.h"

#include "data/enums/game.h"
#include "data/items/slots.h"
#include "data/items/strengthening.h"
#include "data/items/trade.h"
#include "data/lookup.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "engine/core/patch.h"

namespace QV {

REGISTER(ItemData, BagData, PocketInfo, OrnamentInfo, DealInfo, DealData)
REGISTER(Equip, MaterialItem, EquipStrengthen, EquipStrengthenConfig, EquipStrengthenData)

static std::string NameOf(std::uint32_t itemId) {
  const auto* row = ConfigDataManager::GetDataById<ItemTable>(itemId);
  return row ? row->name : std::string();
}

std::shared_ptr<ItemData> ItemData::Create(std::uint32_t itemId, int num, EItemType itemType) {
  PATCHABLE_STATIC(ItemData::Create, itemId, num, itemType);
  auto item = std::make_shared<ItemData>();
  item->itemId = itemId;
  item->num = num;
  item->itemType = itemType;
  return item;
}

std::string ItemData::GetItemName() const {
  PATCHABLE(ItemData::GetItemName);
  return itemType == EItemType::金币 || itemType == EItemType::经验 ? nameOf(itemType) : NameOf(itemId);
}

void BagData::AddItem(const ItemData& itemData) {
  PATCHABLE(BagData::AddItem, itemData);
  auto& item = items[itemData.itemId];
  if (item)
    item->num += itemData.num;
  else
    item = std::static_pointer_cast<ItemData>(itemData.DepthClone());
  item->name = NameOf(itemData.itemId);
}

void BagData::ChangeItem(std::uint32_t itemId, int num, EItemType itemType) {
  PATCHABLE(BagData::ChangeItem, itemId, num, itemType);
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
  PATCHABLE(BagData::RemoveItem, itemId, num);
  const auto item = data::Lookup(items, itemId);
  if (!item) return false;
  item->num -= num;
  if (item->num <= 0) items.erase(itemId);
  return item->num >= 0;
}

std::shared_ptr<DealInfo> DealData::GetInfo(int characterId) {
  PATCHABLE(DealData::GetInfo, characterId);
  auto& info = data[characterId];
  if (!info) info = std::make_shared<DealInfo>();
  return info;
}

// --- Strengthening

std::shared_ptr<EquipStrengthen> EquipStrengthenConfig::GetEquipStrengthen(int id) const {
  PATCHABLE(EquipStrengthenConfig::GetEquipStrengthen, id);
  return data::FindBy(list, &EquipStrengthen::id, id);
}

int EquipStrengthenConfig::GetIndexById(int id) const {
  PATCHABLE(EquipStrengthenConfig::GetIndexById, id);
  return data::IndexBy(list, &EquipStrengthen::id, id);
}

int EquipStrengthenConfig::GetNewId() const {
  PATCHABLE(EquipStrengthenConfig::GetNewId);
  return data::FreeId(1, list, &EquipStrengthen::id);
}

std::shared_ptr<EquipStrengthenConfig> EquipStrengthenData::GetConfig(std::uint32_t equipId) const {
  PATCHABLE(EquipStrengthenData::GetConfig, equipId);
  return ::data::Lookup(data, equipId);
}

}  // namespace QV
