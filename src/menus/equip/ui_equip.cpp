#include "menus/equip/ui_equip.h"

#include "app/input/input_sources.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "data/tables/table_service.h"
#include "framework/helper/qv_helper.h"
#include "menus/bag/item_words.h"
#include "player/bag/bag_mgr.h"
#include "player/hero/hero.h"
#include "player/player_service.h"

namespace QV {

constexpr Vec3 kFirstPlace{-260.5f, 249, 0};
constexpr float kEntryDistance = 191;
constexpr std::uint32_t kTouchTexts = 200;  // text id of an item's touch instructions, minus the item's id

void UIEquip::OpenUI() {
  UITabChild::OpenUI();
  RefreshEquip();
  CreateList();
}

void UIEquip::RefreshEquip() {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  Object* refit = panel->Find("equip/Refit");
  if (!hero || !hero->weaponConfigRefit || !refit) return;
  refit->SetActive(true);
  SetItemPicture(refit, "icon", hero->weaponConfigRefit->weaponItemId);
}

void UIEquip::CreateList() {
  for (const auto& cell : itemRightList)
    if (cell) Destroy(&cell->object());
  itemRightList.clear();
  choosePickOn->SetActive(false);
  const BagMgr* bag = GameFacade::GetBagMgr();
  for (const EquipTable* row : TableService::Instance()->GetRefitEquipTables()) {
    const int index = static_cast<int>(itemRightList.size());
    Object* entry = CloneEntry(*equipTemplate, equipParent.get());
    entry->name = std::to_string(row->id);
    entry->SetLocalPosition(kFirstPlace + Vec3{kEntryDistance * static_cast<float>(index), 0, 0});
    SetItemPicture(entry, "icon", row->id);
    ShowPart(entry, "未获得", !bag || !bag->HasItem(row->id, 0));
    auto* cell = entry->GetOrAdd<UIInteractive>();
    cell->id = row->id;
    cell->x = index;
    parentUI->RegisterAllEvent(cell);
    itemRightList.emplace_back(cell);
  }
  parentUI->InteractiveUIInit(itemRightList, true);
}

void UIEquip::Describe(std::uint32_t id) {
  const ItemTable* item = id ? TableService::GetItemTable(id) : nullptr;
  const auto* equip = id ? ConfigDataManager::GetDataById<EquipTable>(id) : nullptr;
  ItemName->text = QVHelper::BoldText(NameOf(item));
  ItemText->text = AboutItem(item);
  if (!equip) return;
  forPad_ = QVConfig::handlerActive;
  const std::string& how = forPad_ ? equip->describeJS : equip->describeKB;
  const bool byFinger = QVConfig::IsTouchMode() && !how.empty();
  const std::string words = byFinger ? Say(kTouchTexts + id) : Say(how);
  ItemText->text += "\n" + QVHelper::WrapLine(forPad_ ? HandleInput::NameButtons(words) : words);
}

void UIEquip::FollowDevice() {
  const UIInteractive* cell = parentUI->nowUIInteractive.get();
  if (cell && forPad_ != QVConfig::handlerActive) Describe(cell->id);
}

void UIEquip::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  auto* cell = obj ? obj->Get<UIInteractive>() : nullptr;
  if (!cell || !isFocus) return;
  const bool moved = !choosePickOn->active() || choosePickOn->position() != obj->position();
  if (moved) PlayUISound(kMoveSound);
  choosePickOn->SetActive(true);
  choosePickOn->SetPosition(obj->position());
  parentUI->nowUIInteractive = cell;
  Describe(cell->id);
}

void UIEquip::OnHoverOver(Object* obj) { OnFocus(obj, true, false); }

void UIEquip::OnHoverOut(Object* obj) { OnFocus(obj, false, false); }

void UIEquip::OnClick(Object* obj) {
  OnFocus(obj, true, true);  // a touch sends no hover event
  Trigger(obj);
}

void UIEquip::Trigger(Object* obj) { equipReiftWeapon(obj); }

void UIEquip::equipReiftWeapon(Object* obj) {
  const auto* cell = obj ? obj->Get<UIInteractive>() : nullptr;
  Hero* hero = PlayerService::Instance()->Hero.get();
  const BagMgr* bag = GameFacade::GetBagMgr();
  if (!cell || !hero || !bag || !bag->HasItem(cell->id, 0)) return PlayUISound(kRefusalSound);
  hero->ChangeRefitWeapon(cell->id);
  RefreshEquip();
  PlayUISound(kChangeSound);
}

void UIEquip::OnYUp() {
  isDiruKnife = !isDiruKnife;
  vadWeapon->SetActive(!isDiruKnife);
  diruKnife->SetActive(isDiruKnife);
}

}  // namespace QV
