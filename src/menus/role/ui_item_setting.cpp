#include "menus/role/ui_item_setting.h"

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/equipment.h"
#include "data/enums/game.h"
#include "data/lookup.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "data/tables/table_service.h"
#include "engine/assets/template.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "menus/bag/item_words.h"
#include "menus/role/ui_role.h"
#include "player/bag/bag_mgr.h"
#include "player/hero/hero.h"
#include "player/party.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

// Opened from a slot, not by a tab's button.
static const engine::CanBeEmpty optional(UIItemSetting::description(), {"labelBut"});

namespace {

// Returns whether any slot can take the item.
bool IsEquippable(const ItemData& item) {
  const ItemTable* row = TableService::GetItemTable(item.itemId);
  if (!row || row->choosable == 0) return false;
  if (item.itemType == EItemType::消耗) {
    const auto* use = ConfigDataManager::GetDataById<ConsumeTable>(item.itemId);
    return use && use->carriable == 1;
  }
  if (item.itemType == EItemType::料理) {
    const auto* food = ConfigDataManager::GetDataById<FoodTable>(item.itemId);
    return food && food->snack == 1;
  }
  if (item.itemType == EItemType::装备) return !QVHelper::IsBasicWeapon(static_cast<int>(item.itemId));
  return item.itemType == EItemType::饰品;
}

const Dictionary<EItemType, std::string> kPlaces{{EItemType::消耗, "口袋"},
                                                 {EItemType::装备, "武器"},
                                                 {EItemType::料理, "零食"},
                                                 {EItemType::饰品, "饰品"}};

}  // namespace

void UIItemSetting::Init(UIBase& parent) {
  UITabChild::Init(parent);
  for (const auto& button : {settingBtn, unloadBtn}) parent.RegisterMouseEvent(button.get());
  if (Object* mask = panel->Find("bg/mask"))
    mask->GetOrAdd<PointerTarget>()->clicked = [this] { Backspacing(); };
}

void UIItemSetting::OpenUI() {
  panel->SetActive(true);
  UITabChild::OpenUI();
  RefreshUI({});
}

void UIItemSetting::CloseUI() {
  UITabChild::CloseUI();
  panel->SetActive(false);
}

std::vector<std::shared_ptr<ItemData>> UIItemSetting::GetItemData(EItemType itemType) const {
  const BagMgr* bag = GameFacade::GetBagMgr();
  auto items = bag ? bag->GetItemListByType(itemType) : BagMgr::Items();
  std::erase_if(items, [](const auto& item) { return !IsEquippable(*item); });
  return items;
}

// --- Showing

void UIItemSetting::RefreshUI(const Value::List& data) {
  const UIInteractiveEquip* slot = Parent<UIRole>().nowEquipInteractive.get();
  if (!slot) return;
  const bool removable = slot->id != 0 && !QVHelper::IsBasicWeapon(static_cast<int>(slot->id));
  parentUI->ActiveButton(settingBtn.get(), false, true);
  parentUI->ActiveButton(unloadBtn.get(), removable, true);
  titleLabel->text = QVHelper::BoldText(Say(data::Lookup(kPlaces, slot->itemType) + "设置"));
  itemIcon->texture = QVConfig::GetItemTexture(slot->id);
  CreateItem(slot->id, slot->itemType, !data.empty());
}

bool UIItemSetting::IsInUse(std::uint32_t itemId) const {
  const UIRole& role = Parent<UIRole>();
  const UIInteractiveEquip* slot = role.nowEquipInteractive.get();
  if (!slot || !role.nowRoleInfo) return false;
  if (slot->id == itemId) return true;
  if (slot->equipType == EEquipType::饰品) return role.sceneProxy->CheckOrnamentEquiped(itemId);
  return slot->equipType == EEquipType::口袋 && role.nowRoleInfo->pocket.CheckContain(itemId);
}

void UIItemSetting::CreateItem(std::uint32_t itemId, EItemType itemType, bool staysThere) {
  Describe(itemId);
  itemGrid->Clear();
  const UIInteractiveEquip* slot = Parent<UIRole>().nowEquipInteractive.get();
  if (slot && slot->choosable)
    for (const auto& item : GetItemData(itemType)) {
      const ItemTable* row = TableService::GetItemTable(item->itemId);
      auto& cell = itemGrid->Add<UIInteractiveItem>(row->name);
      ++cell.y;
      cell.id = item->itemId;
      cell.itemType = itemType;
      cell.itemTable = row;
      cell.choosed = IsInUse(item->itemId);
    }
  const auto fill = [this](Object& row, UIInteractive& cell) {
    const auto& item = dynamic_cast<UIInteractiveItem&>(cell);
    SetText(&row, "name", NameOf(item.itemTable));
    SetText(&row, "number", Owned(item.id));
    ShowPart(&row, "icon", item.choosed);
    if (!item.choosed) return;
    parentUI->DisableLabel(&row, true);
    parentUI->DisableSprite(&row, true);
    // Only the focus keeps its colour, so that the text on it stays readable.
    parentUI->DisableSprite(row.Find("bgPickOn"), false);
  };
  itemGrid->Show(fill, staysThere);
  UIInteractive* current = itemId ? itemGrid->CellOf(itemId) : nullptr;
  parentUI->InteractiveUIInit(itemGrid->cells, !current);
  if (current) parentUI->HandleUIInteractive(current);
}

void UIItemSetting::Describe(std::uint32_t itemId) {
  itemDescribe->text = NameAndAbout(itemId ? TableService::GetItemTable(itemId) : nullptr);
}

std::string UIItemSetting::HolderOf(std::uint32_t itemId) const {
  const UIRole& role = Parent<UIRole>();
  for (const auto& [who, info] : role.sceneProxy->saveData->playerData.infoDic)
    if (info && (info->ornament.CheckContain(itemId) ||
                 (info == role.nowRoleInfo && info->pocket.CheckContain(itemId))))
      return Say(nameOf(who));  // tells her two styles apart
  return "";
}

void UIItemSetting::PickOn(Object* obj) {
  const auto* item = obj ? obj->Get<UIInteractiveItem>() : nullptr;
  if (!item) return;
  PlayUISound(kMoveSound);
  parentUI->ActiveButton(settingBtn.get(), !item->choosed, true);
  Describe(item->id);
  const UIInteractiveEquip* slot = Parent<UIRole>().nowEquipInteractive.get();
  if (slot && item->choosed && item->id != slot->id)
    itemDescribe->text += "\n" + FormatText(Say("它在{0}身上，先去那边卸下。"), {HolderOf(item->id)});
}

// --- Changing

void UIItemSetting::OnClick(Object* obj) {
  UITabChild::OnClick(obj);
  Trigger(obj);
}

void UIItemSetting::Trigger(Object* obj) {
  if (obj == settingBtn.get() || obj == unloadBtn.get()) AnimaEquip(obj == settingBtn.get());
}

void UIItemSetting::OnXDown() { AnimaEquip(true); }

void UIItemSetting::OnYDown() { AnimaEquip(false); }

void UIItemSetting::Backspacing() { Parent<UIRole>().CloseTab(); }

void UIItemSetting::AnimaEquip(bool equipOrNot) {
  parentUI->AnimaButton((equipOrNot ? settingBtn : unloadBtn).get(),
                        [this, equipOrNot] { EquipItem(equipOrNot); });
}

void UIItemSetting::EquipItem(bool equipOrNot) {
  UIRole& role = Parent<UIRole>();
  if (role.nowPanelIndex != UIRole::kItems) return;  // the tab was closed meanwhile
  auto* chosen = role.nowUIInteractive ? role.nowUIInteractive->object().Get<UIInteractiveItem>() : nullptr;
  if (equipOrNot && !chosen) return PlayUISound(kRefusalSound);
  if (equipOrNot && chosen->choosed) return;
  if (!Change(equipOrNot ? chosen : nullptr)) return PlayUISound(kRefusalSound);
  role.InitEquipInfo();
  RefreshUI({true});
  PlayUISound(kChangeSound);
}

bool UIItemSetting::Change(UIInteractiveItem* chosen) {
  UIRole& role = Parent<UIRole>();
  const UIInteractiveEquip* slot = role.nowEquipInteractive.get();
  if (!slot || !role.nowRoleInfo) return false;
  PlayerInfo& who = *role.nowRoleInfo;
  PlayerService& players = *PlayerService::Instance();
  const bool isHero = players.GetCurrentHeroId() == who.playerId;
  const std::uint32_t id = chosen ? chosen->id : 0;
  switch (slot->equipType) {
    case EEquipType::口袋:
      if (chosen)
        who.pocket.SetPocket(slot->slotId, *chosen->itemTable);
      else
        who.pocket.RemovePocket(slot->slotId);
      if (isHero) Notify(QVEventType::CV_ITEM_REFRESH);
      return true;
    case EEquipType::饰品: {
      const auto* ornament = chosen ? ConfigDataManager::GetDataById<OrnamentTable>(id) : nullptr;
      if (chosen && !ornament) return false;
      if (ornament)
        who.ornament.SetOrnament(slot->slotId, *ornament);
      else
        who.ornament.RemoveOrnament(slot->slotId);
      break;
    }
    case EEquipType::改装武器:
      if (Hero* hero = isHero ? players.Hero.get() : nullptr)
        hero->ChangeRefitWeapon(id);
      else
        who.refitId = id;
      break;
    default:
      return false;  // the basic weapon cannot be changed
  }
  Party::WornChanged();
  return true;
}

}  // namespace QV
