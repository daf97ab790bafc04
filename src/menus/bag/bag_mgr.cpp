#include "menus/bag/bag_mgr.h"

#include <algorithm>

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/lookup.h"
#include "data/tables/table_service.h"
#include "data/text/localization_service.h"
#include "framework/event_types.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/flow/track_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

// The player reads what he got before the story hears of it.
bool IsPresented(EItemType type) {
  return type == EItemType::珍贵 || type == EItemType::饰品 || type == EItemType::装备;
}

}  // namespace

BagData* BagMgr::Bag() const {
  PATCHABLE(BagMgr::Bag);
  return sceneProxy && sceneProxy->saveData ? &sceneProxy->saveData->bagData : nullptr;
}

// --- Getting

void BagMgr::IncreaseItemInBag(std::uint32_t itemId, int num, EItemType itemType) {
  PATCHABLE(BagMgr::IncreaseItemInBag, itemId, num, itemType);
  IncreaseItemsInBag({ItemData::Create(itemId, num, itemType)});
}

void BagMgr::IncreaseItemsInBag(const Items& itemDatas) {
  PATCHABLE(BagMgr::IncreaseItemsInBag, itemDatas);
  if (itemDatas.empty() || !Bag()) return;
  Game::Get()->SendNotification(QVEventType::CV_TIPITEM_ADD, itemDatas);
  for (const auto& item : itemDatas) HandleIncreaseItem(item);
  const bool usable = std::any_of(itemDatas.begin(), itemDatas.end(),
                                  [](const auto& item) { return item->itemType == EItemType::消耗; });
  if (usable) Game::Get()->SendNotification(QVEventType::CV_ITEM_REFRESH);
}

void BagMgr::IncreaseItemsWithBox(const Items& itemDatas) {
  PATCHABLE(BagMgr::IncreaseItemsWithBox, itemDatas);
  UIService::Instance()->ShowGlobalItem(itemDatas, "获得物品", [itemDatas] {
    if (BagMgr* bag = GameFacade::GetBagMgr()) bag->IncreaseItemsInBag(itemDatas);
  });
}

void BagMgr::HandleIncreaseItem(const std::shared_ptr<ItemData>& itemData) {
  PATCHABLE(BagMgr::HandleIncreaseItem, itemData);
  if (itemData->itemType == EItemType::经验) return PlayerService::Instance()->AddExp(itemData->num);
  if (itemData->itemType == EItemType::金币) {
    sceneProxy->saveData->playerData.goldCoin += itemData->num;
    return;
  }
  Bag()->AddItem(*itemData);
  const std::uint32_t id = itemData->itemId;
  const ItemTable* row = TableService::GetItemTable(id);
  if (!row || !IsPresented(itemData->itemType) || !QVConfig::setupConfig->showGuide)
    return FinishIncreaseItem(id);
  LocalizationService& words = *LocalizationService::Instance();
  UIService::Instance()->ShowGlobalTip(
      words.Translate("获得") + words.Translate(row->name), words.Translate(row->describe),
      [id] {
        if (BagMgr* bag = GameFacade::GetBagMgr()) bag->FinishIncreaseItem(id);
      },
      nullptr, false, "Texture\\物品图标\\" + row->iconName + ".png");
}

void BagMgr::FinishIncreaseItem(std::uint32_t itemId) {
  PATCHABLE(BagMgr::FinishIncreaseItem, itemId);
  TrackMgr* track = GameFacade::GetTrackMgr();
  track->CheckMission(EMissionCondition::获得物品, {itemId});
  track->CheckFlow();
  GameFacade::GetDialogueMgr()->HitMurmurCondition(EMurmurOpenType::获得道具, {itemId});
  if (itemId == static_cast<std::uint32_t>(EItemId::伤药)) sceneProxy->CheckAndOpenGuide(EGameGuide::道具);
}

// --- Giving

bool BagMgr::DecreaseItemInBag(std::uint32_t itemId, int num, EItemType itemType) {
  PATCHABLE(BagMgr::DecreaseItemInBag, itemId, num, itemType);
  if (!Bag()) return false;
  const bool gold = itemType == EItemType::金币;
  if (gold) sceneProxy->saveData->playerData.goldCoin -= num;
  const bool enough = !gold && Bag()->RemoveItem(itemId, num);
  Game::Get()->SendNotification(QVEventType::CV_TIPITEM_REMOVE,
                                Items{ItemData::Create(itemId, num, itemType)});
  if (enough) Game::Get()->SendNotification(QVEventType::CV_ITEM_REFRESH);
  return enough;
}

// --- What there is

bool BagMgr::HasItem(std::uint32_t itemId, int itemCount) const {
  PATCHABLE(BagMgr::HasItem, itemId, itemCount);
  const auto item = GetItemData(itemId);
  return item && item->num >= itemCount;
}

std::shared_ptr<ItemData> BagMgr::GetItemData(std::uint32_t itemId) const {
  PATCHABLE(BagMgr::GetItemData, itemId);
  return Bag() ? data::Lookup(Bag()->items, itemId) : nullptr;
}

BagMgr::Items BagMgr::GetALLItemList() const {
  PATCHABLE(BagMgr::GetALLItemList);
  Items all;
  if (Bag())
    for (const auto& [id, item] : Bag()->items) all.push_back(item);
  return all;
}

BagMgr::Items BagMgr::GetItemListByIdList(const std::vector<std::uint32_t>& idList) const {
  PATCHABLE(BagMgr::GetItemListByIdList, idList);
  Items some = GetALLItemList();
  std::erase_if(some, [&](const auto& item) {
    return std::find(idList.begin(), idList.end(), item->itemId) == idList.end();
  });
  return some;
}

BagMgr::Items BagMgr::GetItemListByType(EItemType itemType) const {
  PATCHABLE(BagMgr::GetItemListByType, itemType);
  Items some = GetALLItemList();
  std::erase_if(some, [=](const auto& item) { return item->itemType != itemType; });
  return some;
}

}  // namespace QV
