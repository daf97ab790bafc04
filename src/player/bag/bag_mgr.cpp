#include "player/bag/bag_mgr.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <map>

#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "app/resources/resource_mgr.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/game.h"
#include "data/enums/items.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/lookup.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "data/tables/table_service.h"
#include "data/text/localization_service.h"
#include "engine/assets/template.h"
#include "engine/core/random.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/math/rounded.h"
#include "framework/event_types.h"
#include "framework/helper/text.h"
#include "player/bag/item.h"
#include "player/bag/item_boxes.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/flow/track_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/hud_text.h"
#include "ui/screen/ui_service.h"
#include "ui/tips/tip_records.h"

namespace QV {

namespace {

constexpr std::uint32_t kGainedSound = 164, kUsedSound = 306;

// Items of these types are shown in a box before missions hear of them.
bool IsPresented(EItemType type) {
  return type == EItemType::珍贵 || type == EItemType::饰品 || type == EItemType::装备;
}

// Puts a new item into an empty pocket: during a fight the player cannot open the bag.
void FillPocket(PocketInfo& pocket, std::uint32_t itemId) {
  const auto* use = ConfigDataManager::GetDataById<ConsumeTable>(itemId);
  const ItemTable* row = TableService::GetItemTable(itemId);
  const auto place = std::ranges::find(pocket.idList, 0u);
  if (place == pocket.idList.end() || pocket.CheckContain(itemId)) return;
  if (row && use && use->carriable == 1)
    pocket.SetPocket(static_cast<int>(place - pocket.idList.begin()), *row);
}

// Experience makes no sound: every enemy that falls gives some.
void Announce(const BagMgr::Items& gained) {
  Notify(QVEventType::CV_TIPITEM_ADD, gained);
  const auto isHeard = [](const auto& item) { return item->itemType != EItemType::经验; };
  if (std::ranges::any_of(gained, isHeard)) PlayEffect(kGainedSound);
}

// Shows the text above an open screen, which hides the game's own messages. Returns false when no screen is open.
bool TellOverScreens(const std::string& text) {
  UIService& screens = *UIService::Instance();
  if (!screens.HasFuntionUIOpened()) return false;
  screens.ShowFloatText(text, kTipColor);
  return true;
}

}  // namespace

BagData* BagMgr::Bag() const {
  SaveData* save = SceneProxy::CurrentSave();
  return save ? &save->bagData : nullptr;
}

// --- Adding

void BagMgr::IncreaseItemInBag(std::uint32_t itemId, int num, EItemType itemType) {
  IncreaseItemsInBag({ItemData::Create(itemId, num, itemType)});
}

void BagMgr::IncreaseItemsInBag(const Items& itemDatas) {
  if (itemDatas.empty() || !Bag()) return;
  Announce(itemDatas);
  for (const auto& item : itemDatas) HandleIncreaseItem(item);
  const bool usable = std::any_of(itemDatas.begin(), itemDatas.end(),
                                  [](const auto& item) { return item->itemType == EItemType::消耗; });
  if (usable) Notify(QVEventType::CV_ITEM_REFRESH);
}

void BagMgr::IncreaseItemsWithBox(const Items& itemDatas) {
  UIService::Instance()->ShowGlobalItem(itemDatas, "获得物品", [itemDatas] {
    if (BagMgr* bag = GameFacade::GetBagMgr()) bag->IncreaseItemsInBag(itemDatas);
  });
}

void BagMgr::HandleIncreaseItem(const std::shared_ptr<ItemData>& itemData) {
  Keep(*itemData);
  Present(*itemData);
}

void BagMgr::Keep(const ItemData& itemData) {
  const bool isNew = !HasItem(itemData.itemId, 1);
  if (itemData.itemType == EItemType::经验)
    PlayerService::Instance()->AddExp(itemData.num);
  else if (itemData.itemType == EItemType::金币)
    sceneProxy->saveData->playerData.goldCoin += itemData.num;
  else
    Bag()->AddItem(itemData);
  const auto hero = sceneProxy->GetPlayerInfo(sceneProxy->saveData->currentHeroId);
  if (hero && isNew && itemData.itemType == EItemType::消耗) FillPocket(hero->pocket, itemData.itemId);
  if (isNew && itemData.itemType == EItemType::装备) TakeNewWeapon(itemData.itemId);
}

void BagMgr::TakeNewWeapon(std::uint32_t itemId) {
  Hero* hero = PlayerService::Instance()->Hero.get();
  const auto* row = ConfigDataManager::GetDataById<EquipTable>(itemId);
  const bool refit = row && row->weaponMode == static_cast<std::uint32_t>(EWeaponMode::改装武器);
  if (!hero || !refit || static_cast<int>(row->ownerId) != hero->CharacterId()) return;
  if (!hero->weaponConfigRefit) hero->ChangeRefitWeapon(itemId);
}

void BagMgr::Present(const ItemData& itemData) {
  if (itemData.itemType == EItemType::经验 || itemData.itemType == EItemType::金币) return;
  const std::uint32_t id = itemData.itemId;
  const ItemTable* row = TableService::GetItemTable(id);
  if (!row || !IsPresented(itemData.itemType) || !QVConfig::setupConfig->showGuide)
    return FinishIncreaseItem(id);
  GameFacade::Get()->object().GetOrAdd<ItemBoxes>()->Show(*row, [id] {
    if (BagMgr* bag = GameFacade::GetBagMgr()) bag->FinishIncreaseItem(id);
  });
}

void BagMgr::FinishIncreaseItem(std::uint32_t itemId) {
  TrackMgr* track = GameFacade::GetTrackMgr();
  track->CheckMission(EMissionCondition::获得物品, {itemId});
  track->CheckFlow();
  GameFacade::GetDialogueMgr()->HitMurmurCondition(EMurmurOpenType::获得道具, {itemId});
  if (itemId == EItemId::伤药) sceneProxy->CheckAndOpenGuide(EGameGuide::道具);
}

// --- Removing

bool BagMgr::DecreaseItemInBag(std::uint32_t itemId, int num, EItemType itemType) {
  return DecreaseItemInBag(ItemData::Create(itemId, num, itemType));
}

bool BagMgr::DecreaseItemInBag(const std::shared_ptr<ItemData>& itemData) {
  if (!Bag()) return false;
  const bool gold = itemData->itemType == EItemType::金币;
  if (gold) sceneProxy->saveData->playerData.goldCoin -= itemData->num;
  const bool enough = !gold && Bag()->RemoveItem(itemData->itemId, itemData->num);
  Notify(QVEventType::CV_TIPITEM_REMOVE, Items{itemData});
  if (enough) Notify(QVEventType::CV_ITEM_REFRESH);
  return enough;
}

// --- Trading

bool BagMgr::Exchange(const Items& given, const Items& got) {
  if (!CanExchange(given, got)) return false;
  for (const auto& item : given) {
    if (item->itemType == EItemType::金币)
      sceneProxy->saveData->playerData.goldCoin -= item->num;
    else
      Bag()->RemoveItem(item->itemId, item->num);
  }
  for (const auto& item : got) Keep(*item);
  // Notify only after the whole trade is done.
  if (!got.empty()) Announce(got);
  Notify(QVEventType::CV_ITEM_REFRESH);
  for (const auto& item : got) Present(*item);
  return true;
}

bool BagMgr::CanExchange(const Items& given, const Items& got) const {
  if (!Bag()) return false;
  constexpr std::uint32_t kGold = 0;  // no item has the id 0
  std::map<std::uint32_t, std::int64_t> left;
  const auto change = [&](const Items& items, int sign) {
    for (const auto& item : items) {
      if (item->itemType == EItemType::经验) continue;
      const std::uint32_t id = item->itemType == EItemType::金币 ? kGold : item->itemId;
      const auto [entry, isNew] = left.try_emplace(id);
      if (isNew && id == kGold) entry->second = sceneProxy->saveData->playerData.goldCoin;
      if (const auto held = isNew && id != kGold ? GetItemData(id) : nullptr) entry->second = held->num;
      entry->second += std::int64_t{sign} * item->num;
    }
  };
  change(given, -1);
  if (std::ranges::any_of(left, [](const auto& entry) { return entry.second < 0; })) return false;
  change(got, 1);
  return std::ranges::all_of(
      left, [](const auto& entry) { return entry.second <= std::numeric_limits<int>::max(); });
}

// --- Using

// For a new item, add a row to kUses and a function for its effect.
struct BagMgr::Use {
  EItemId item;
  std::function<bool(BagMgr&, const ConsumeTable&)> effect;  // false when it would do nothing
};
const BagMgr::Use BagMgr::kUses[] = {
    {EItemId::伤药, &BagMgr::HandleHp},       {EItemId::好伤药, &BagMgr::HandleHp},
    {EItemId::红杉果, &BagMgr::HandleHp},     {EItemId::穿洞绳, &BagMgr::HandleReturn},
    {EItemId::熔心药剂, &BagMgr::HandleAtk},  {EItemId::神蕴药剂, &BagMgr::HandleKe},
    {EItemId::毒息药剂, &BagMgr::HandleBuff},
};

bool BagMgr::UseItemById(std::uint32_t itemId) {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  if (!HasItem(itemId, 1) || (hero && hero->GetHpRate() <= 0)) return false;
  const auto* use = std::ranges::find_if(kUses, [=](const Use& known) { return itemId == known.item; });
  if (use != std::end(kUses)) {
    const auto* row = ConfigDataManager::GetDataById<ConsumeTable>(itemId);
    if (!row || !use->effect(*this, *row)) return false;
    PlayEffect(kUsedSound);
  }
  return DecreaseItemInBag(itemId, 1, EItemType::None);
}

bool BagMgr::HandleHp(const ConsumeTable& consumeTable) {
  Hero* hero = PlayerService::Instance()->Hero.get();
  if (!hero) return false;
  if (hero->GetHpRate() >= 1) {
    if (!TellOverScreens("体力已满！")) Notify(QVEventType::CV_GAME_INFOCENTER, TextInfo{"体力已满！"});
    return false;
  }
  hero->AddHP(static_cast<int>(consumeTable.itemValue), true);
  if (consumeTable.id == EItemId::红杉果 && hero->GetInfo())
    hero->GetInfo()->AddBuff(EBuff::红杉果, *hero, true);
  return true;
}

bool BagMgr::HandleAtk(const ConsumeTable& consumeTable) {
  for (const Player* who : PlayerService::Instance()->GetAllPlayer())
    if (who->info) who->info->attr.ATKAddition += Rounded(consumeTable.itemValue);
  if (!TellOverScreens("英雄战力提升")) Notify(QVEventType::CV_TIPTEXT_SHOW, "英雄战力提升");
  return true;
}

bool BagMgr::HandleKe(const ConsumeTable& consumeTable) {
  Notify(QVEventType::CV_KE_ADD, consumeTable.itemValue);
  const std::string gained =
      FormatText(LocalizationService::Instance()->Translate("获得刻+{0}"), {consumeTable.itemValue});
  if (!TellOverScreens(gained)) Notify(QVEventType::CV_TIPTEXT_SHOW, gained);
  return true;
}

// Poison harms the hero less until he leaves the room.
bool BagMgr::HandleBuff(const ConsumeTable& consumeTable) {
  Hero* hero = PlayerService::Instance()->Hero.get();
  return hero && hero->GetInfo() && hero->GetInfo()->AddBuff(EBuff::微毒免疫, *hero, true);
}

bool BagMgr::HandleReturn(const ConsumeTable& consumeTable) {
  if (!PlayerService::Instance()->HandleBackCity()) return false;
  UIService::Instance()->CloseUI(UIName::UIBag);
  return true;
}

// --- On the ground

BagMgr::Items BagMgr::GetItemDrop(const Drops& dropConfigs) const {
  const auto drop = RandomByWeight(dropConfigs, &DropConfig::weight);
  return drop == dropConfigs.end() ? Items() : (*drop)->dropItems;
}

void BagMgr::DropItems(Object* itemParent, const Drops& dropConfigs, Vec3 dropPos,
                       std::optional<Vec3> dropOffset) {
  DropItems(itemParent, GetItemDrop(dropConfigs), dropPos, dropOffset);
}

void BagMgr::DropItems(Object* itemParent, const Items& itemDatas, Vec3 dropPos,
                       std::optional<Vec3> dropOffset) {
  constexpr auto kMask = static_cast<std::uint32_t>(EItemId::破碎的狐狸面具);
  for (const auto& item : itemDatas) {
    if (item->itemId == kMask && HasItem(kMask, 0)) return;  // there is only one mask
    if (item->itemType == EItemType::金币) {                 // gold goes straight into the purse
      IncreaseItemsInBag({item});
      continue;
    }
    Vec3 target = dropPos;
    if (dropOffset) target += *dropOffset + Vec3(Random(-10, 10), Random(-10, 10), 0) * 0.03f;
    const ItemTable* row = TableService::GetItemTable(item->itemId);
    const auto pattern = row ? ResourceMgr::Load<Template>("Animation\\地图\\物品\\掉落物") : nullptr;
    if (!pattern) continue;
    Object* dropped = pattern->MakeAt(dropPos);
    if (auto* picture = dropped->FirstInChildren<SpriteRenderer>())
      picture->sortingOrder = MapPlane::Order(picture->sortingOrder);
    dropped->name = "物品:" + row->name;
    dropped->SetParent(itemParent);
    dropped->GetOrAdd<Item>()->Init(item, dropPos, target);
  }
}

void BagMgr::ShowItemHud(Object* transform, const std::shared_ptr<ItemData>& itemData) {
  PATCHABLE(BagMgr::ShowItemHud, transform, itemData);
  constexpr int kFontSize = 35;
  auto* words = LocalizationService::Instance();
  const std::string text =
      FormatText(words->Translate("{0}x{1}"), {words->Translate(itemData->GetItemName()), itemData->num});
  GameFacade::GetDialogueMgr()->HudText(transform, text, {1, 0, 0, 1}, HudGuidance::Down, -Random(2, 5),
                                        kFontSize, Random(20, 30));
}

// --- Contents of the bag

bool BagMgr::HasItem(std::uint32_t itemId, int itemCount) const {
  const auto item = GetItemData(itemId);
  return item && item->num >= itemCount;
}

std::shared_ptr<ItemData> BagMgr::GetItemData(std::uint32_t itemId) const {
  return Bag() ? data::Lookup(Bag()->items, itemId) : nullptr;
}

BagMgr::Items BagMgr::GetALLItemList() const {
  Items all;
  if (Bag())
    for (const auto& [id, item] : Bag()->items) all.push_back(item);
  return all;
}

BagMgr::Items BagMgr::GetItemListByIdList(const std::vector<std::uint32_t>& idList) const {
  Items some = GetALLItemList();
  std::erase_if(some, [&](const auto& item) {
    return std::find(idList.begin(), idList.end(), item->itemId) == idList.end();
  });
  return some;
}

BagMgr::Items BagMgr::GetItemListByType(EItemType itemType) const {
  Items some = GetALLItemList();
  std::erase_if(some, [=](const auto& item) { return item->itemType != itemType; });
  return some;
}

}  // namespace QV
