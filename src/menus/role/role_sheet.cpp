// The character sheet of the role screen: portrait, attributes, and equipment.
#include <cmath>

#include "app/resources/resource_mgr.h"
#include "app/resources/texture_service.h"
#include "data/config/qv_config.h"
#include "data/enums/equipment.h"
#include "data/enums/fighting.h"
#include "data/enums/game.h"
#include "data/enums/players.h"
#include "data/tables/characters.h"
#include "data/tables/config_data.h"
#include "data/tables/table_service.h"
#include "engine/assets/template.h"
#include "framework/helper/qv_helper.h"
#include "menus/bag/item_words.h"
#include "menus/role/ui_role.h"
#include "player/bag/bag_mgr.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

struct Portrait {
  EPlayerId who;
  const char *variant, *forAudit;  // animated portraits; null: only a still picture
  float animatedY, stillY;
};
constexpr Portrait kPortraits[] = {
    {EPlayerId::瓦德, "西德基础", "西德基础", -400, -430},
    {EPlayerId::红莲, "不过审\\迪鲁短马甲", "过审\\迪鲁和谐", -350, -350},
    {EPlayerId::凯夏, "凯夏", "凯夏", -300, -430},
    {EPlayerId::浮叶, nullptr, nullptr, -300, -400},
};
constexpr float kAnimatedX = -40;

}  // namespace

void UIRole::ShowPlayerInfo(EPlayerId id) {
  ShowPortrait(id);
  playerDescribe->SetActive(nowRoleInfo != nullptr);
  if (!nowRoleInfo) return;
  const PlayerAttribute& attr = nowRoleInfo->attr;
  const std::string name = Say(TableService::GetCharacterName(static_cast<int>(id)));
  SetText(playerDescribe.get(), "name", QVHelper::BoldText(name));
  SetText(playerDescribe.get(), "exp",
          Say("升级经验：") + std::to_string(attr.NowExp) + "/" + std::to_string(attr.LevelExp));
  ShowLife();
  DestroyChildren(leftAttributeGrid->object());
  ShowAttributes();
  leftAttributeGrid->Reposition();
  InitEquipInfo();
  if (nowPanelIndex == kSheet) SetRootInteractive(true);
}

void UIRole::ShowLife() {
  const int life = nowRoleInfo->attr.HP, most = sceneProxy->GetPlayerMaxHp(nowRoleInfo->playerId);
  hPNum->text = QVHelper::BoldText(std::to_string(life) + "/" + std::to_string(most));
  hP->SetValue(most > 0 ? static_cast<float>(life) / static_cast<float>(most) : 0, false);
}

void UIRole::ShowAttributes() {
  const PlayerInfo& who = *nowRoleInfo;
  const auto percent = [](float share) { return Value(std::round(share * 10) / 10).ToText() + "%"; };
  InitAttributeEntry(Say("攻击力：") + std::to_string(who.attr.GetATK()));
  InitAttributeEntry(Say("韧性：") + percent(who.attr.ToughnessBase));  // the table already has percent
  if (!QVHelper::IsDiru(who.playerId)) return;
  const float dodge = who.attr.MissRateBase + who.GetLearned(EVodEzizAttribute::回避率);
  InitAttributeEntry(Say("回避率：") + percent(dodge * 100));
  InitAttributeEntry(Say("暴击率：") + percent(sceneProxy->GetPlayerAttributeCrit(who.playerId) * 100));
  InitAttributeEntry(who.playerId == EPlayerId::浮叶 ? Say("匕首数：") + std::to_string(who.MostKnives())
                                                     : Say("气槽：") + std::to_string(who.MostGas()));
}

void UIRole::ShowPortrait(EPlayerId id) {
  if (nowAnimatedPortrait) nowAnimatedPortrait->SetActive(false);
  nowAnimatedPortrait = nullptr;
  const auto* known = std::ranges::find(kPortraits, id, &Portrait::who);
  const Portrait how = known == std::end(kPortraits) ? Portrait{id, nullptr, nullptr, -400, -430} : *known;
  const char* variant = QVConfig::setupConfig->forAudit ? how.forAudit : how.variant;
  Ref<Object>& animated = animatedPortraitDic[id];
  if (!animated && variant)
    if (const auto asset = ResourceMgr::Load<Template>("Prefabs\\立绘\\" + nameOf(id) + "\\" + variant)) {
      animated = asset->Make(animatedPortraitParent.get());
      animated->SetLocalPosition({kAnimatedX, how.animatedY, 0});
      SetScale(*animated, 1);
    }
  nowAnimatedPortrait = animated;
  if (animated) animated->SetActive(true);
  portrait->object().SetActive(!animated);
  if (animated) return;
  portrait->texture =
      TextureService::Instance()->LoadTextureFullPath("Texture\\立绘表情\\" + nameOf(id) + ".png");
  portrait->object().SetLocalPosition({0, how.stillY, 0});
}

void UIRole::InitAttributeEntry(const std::string& text) {
  CloneEntry(*attributeTemplate, &leftAttributeGrid->object())->Get<Label>()->text = text;
}

void UIRole::InitEquipInfo() {
  if (!nowRoleInfo) return;
  const UIInteractive* chosen = nowEquipInteractive.get();  // its cell is created anew
  const int x = chosen ? chosen->x : -1, y = chosen ? chosen->y : -1;
  for (const auto& grid : {equipGrid, pocketGrid, ornamentGrid}) DestroyChildren(grid->object());
  equipedInteractiveList.clear();
  const EPlayerId id = nowRoleInfo->playerId;
  CreateItem(*equipGrid, EEquipType::None, 0, nowRoleInfo->weaponId, EItemType::装备);
  if (QVHelper::IsHero(id))
    CreateItem(*equipGrid, EEquipType::改装武器, 0, nowRoleInfo->refitId, EItemType::装备);
  const BagMgr* bag = GameFacade::GetBagMgr();
  const bool partner = QVHelper::IsDiru(id);
  PocketInfo& pocket = nowRoleInfo->pocket;
  for (int i = 0; i < std::min<int>(3, std::ssize(pocket.idList)); ++i) {
    if (pocket.idList[i] && bag && !bag->HasItem(pocket.idList[i], 0)) pocket.RemovePocket(i);
    CreateItem(*pocketGrid, EEquipType::口袋, i, pocket.idList[i],
               partner ? EItemType::料理 : EItemType::消耗);
  }
  const auto& worn = nowRoleInfo->ornament.idList;
  for (int i = 0; i < std::min<int>(4, std::ssize(worn)); ++i)
    CreateItem(*ornamentGrid, EEquipType::饰品, i, worn[i], EItemType::饰品);
  for (const auto& grid : {equipGrid, pocketGrid, ornamentGrid}) grid->Reposition();
  pocketText->text = QVHelper::BoldText(Say(partner ? "零食" : "口袋"));
  for (const auto& cell : equipedInteractiveList)
    if (cell->x == x && cell->y == y) {
      nowEquipInteractive = dynamic_cast<UIInteractiveEquip*>(cell.get());
      ShowPart(&cell->object(), "pickOn", nowPanelIndex == kItems);
    }
}

UIInteractiveEquip* UIRole::CreateItem(Grid& grid, EEquipType type, int slotId, std::uint32_t itemId,
                                       EItemType kind) {
  Object* cell = CloneEntry(*itemCellTemplate, &grid.object());
  SetItemPicture(cell, "icon", itemId);
  auto* slot = cell->GetOrAdd<UIInteractiveEquip>();
  slot->id = itemId;
  slot->slotId = slotId;
  slot->itemType = kind;
  slot->equipType = type;
  slot->choosable = type != EEquipType::None;
  slot->itemTable = itemId ? TableService::GetItemTable(itemId) : nullptr;
  slot->x = type == EEquipType::改装武器 ? 1 : slotId;
  slot->y = std::max(static_cast<int>(type) - 1, 0);
  RegisterAllEvent(slot);
  equipedInteractiveList.emplace_back(slot);
  return slot;
}

}  // namespace QV
