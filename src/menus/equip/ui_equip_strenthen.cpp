#include "menus/equip/ui_equip_strenthen.h"

#include <cmath>
#include <limits>

#include "app/host/game.h"
#include "app/input/input_service.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/story.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "data/tables/table_service.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "menus/bag/item_words.h"
#include "player/bag/bag_mgr.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/party.h"
#include "player/player_service.h"
#include "story/flow/track_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr std::uint32_t kDoneSound = 113;
constexpr float kFocusScale = 1.2f, kLeafSize = 1.2f;
constexpr float kColumnWidth = 300, kColumnOffset = 150, kFirstRow = 160, kRowHeight = 160;

int CountMaterial(std::uint32_t id) {
  const BagMgr* bag = GameFacade::GetBagMgr();
  const auto item = bag ? bag->GetItemData(id) : nullptr;
  return item && item->itemType == EItemType::材料 ? item->num : 0;
}

int HeroLevel() {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  return hero && hero->GetAttribute() ? hero->GetAttribute()->Level : 0;
}

void Refuse(const char* title, const char* text) {
  UIService::Instance()->ShowMessage(title, text);
  PlayUISound(kRefusalSound);
}

}  // namespace

void UIEquipStrenthen::Init(const Value::List& data) {
  UIFrame::Init(data);
  const PlayerService& players = *PlayerService::Instance();
  if (!players.Hero && !players.VodEziz) return;
  RegisterMouseEvent(startMaking.get());
  ActiveButton(startMaking.get(), false, true);
  CreateEquipList();
}

void UIEquipStrenthen::CreateEquipList() {
  const BagMgr* bag = GameFacade::GetBagMgr();
  if (!bag) return;
  equipGrid->Clear();
  for (const auto& item : bag->GetItemListByType(EItemType::装备)) {
    const ItemTable* row = TableService::GetItemTable(item->itemId);
    if (!row || row->choosable == 0) continue;
    auto& weapon = equipGrid->Add<UIInteractiveStrenthen>(row->name);
    weapon.isEquip = true;
    weapon.id = row->id;
  }
  equipGrid->Show([](Object& row, UIInteractive& cell) {
    SetText(&row, "name", NameOf(TableService::GetItemTable(cell.id)));
  });
  InteractiveUIInit(equipGrid->cells, true);
}

// --- The tree

void UIEquipStrenthen::ChooseWeapon(UIInteractiveStrenthen& weapon) {
  currentEquipStrengthen = nullptr;
  currentInteractiveLeft = &weapon;
  const auto* row = ConfigDataManager::GetDataById<EquipTable>(weapon.id);
  const int owner = row ? row->ownerId : 0;
  equipData = sceneProxy->saveData->weaponData.GetInfo(owner, weapon.id);
  if (!equipData) equipData = sceneProxy->InitWeaponInfo(owner, weapon.id);
  equipIcon->texture = QVConfig::GetItemTexture(weapon.id);
  costLabel->text.clear();
  equipStrenthenDescribe->text = NameAndAbout(TableService::GetItemTable(weapon.id));
  ActiveButton(startMaking.get(), false, true);
  InitStrenthenList();
}

void UIEquipStrenthen::InitStrenthenList() {
  for (const auto& node : strenthenUIList)
    if (node) Destroy(&node->object());
  strenthenUIList.clear();
  strengthenIdListed.clear();
  DestroyChildren(*linkParent);
  const auto tree = equipData ? equipData->GetStrengthenConfig() : nullptr;
  if (!tree) return;
  const int maxX = static_cast<int>(std::ranges::count(tree->list, true, &EquipStrengthen::fixedLine));
  int column = 1;
  for (const auto& node : tree->list)
    if (!strengthenIdListed.contains(node->id))
      CreateLink(equipIcon->object().position(), CreateStrengthenIcon(*node, column++, 0, maxX));
}

// A node's children are below it, in columns from its own on.
Vec3 UIEquipStrenthen::CreateStrengthenIcon(EquipStrengthen& item, int x, int y, int maxX) {
  strengthenIdListed[item.id] = equipIcon->object().position();  // a tree that leads back to itself ends here
  Object* node = CloneEntry(*equipStrenthenTemplate, equipStrenthenObj.get());
  node->name = item.name;
  ShowState(*node, item);
  auto* cell = node->GetOrAdd<UIInteractiveStrenthen>();
  strenthenUIList.emplace_back(cell);
  const auto tree = equipData->GetStrengthenConfig();
  std::vector<Vec3> children;
  int last = x;
  for (const int id : item.children) {
    const auto child = tree->GetEquipStrengthen(id);
    if (!child) continue;
    const auto drawn = strengthenIdListed.find(id);
    if (drawn != strengthenIdListed.end()) {
      children.push_back(drawn->second);
      continue;
    }
    if (!children.empty()) ++last;
    children.push_back(CreateStrengthenIcon(*child, last, y + 1, maxX));
  }
  if (item.children.empty())
    for (const char* name : {"border", "icon", "pickOn"})
      if (auto* part = node->Find<Widget>(name))
        part->SetSize(std::nearbyint(part->Width() * kLeafSize), std::nearbyint(part->Height() * kLeafSize));
  cell->id = static_cast<std::uint32_t>(item.id);
  cell->isStrenthen = true;
  cell->x = (x + last) / 2;
  cell->y = y;
  RegisterAllEvent(cell);
  const float middle = static_cast<float>(x + last) / 2;
  const float offset = maxX < 2 ? 0 : (middle - 1) * kColumnWidth - kColumnOffset;
  node->SetLocalPosition(
      {equipIcon->object().localPosition().x + offset, kFirstRow - kRowHeight * static_cast<float>(y), 0});
  const Vec3 place = node->position();
  for (const Vec3& child : children) CreateLink(place, child);
  return strengthenIdListed[item.id] = place;
}

void UIEquipStrenthen::ShowState(Object& node, EquipStrengthen& item) {
  const int taken = equipData->GetStrengthenInfo(item.id);
  const bool otherLine =
      equipData->strengthenLine != 0 && item.line != 0 && item.line != equipData->strengthenLine;
  item.strengthenable =
      !otherLine && equipData->CheckStrengthenOpen(item.id) && HeroLevel() >= item.openLevel;
  if (auto* icon = node.Find<SpriteWidget>("icon"))
    icon->spriteName = otherLine              ? "花纹已锁定"
                       : !item.strengthenable ? "花纹未解锁_菱形"
                       : taken == 0           ? "花纹可强化"
                                              : "方";
  SetText(&node, "time",
          item.strengthenable ? std::to_string(taken) + "/" + std::to_string(item.totalCount) : "");
}

void UIEquipStrenthen::CreateLink(Vec3 parentPos, Vec3 childPos) {
  auto* link = CloneEntry(*linkTemplate, linkParent.get())->Get<Widget>();
  if (!link) return;
  link->object().SetPosition((parentPos + childPos) * 0.5f);
  link->object().SetAngle(QVGraphic::LineToStartXAngle(childPos, parentPos));
  link->SetWidth(Distance(linkParent->ToLocal(parentPos), linkParent->ToLocal(childPos)));
}

// Weapons are on the left, and the tree is beside the chosen one. In the tree, the focus moves to the nearest node on
// that side.
void UIEquipStrenthen::SetInteractive() {
  UIInteractive* weapon = currentInteractiveLeft.get();
  if (!weapon) return;
  UIInteractive* now = weapon;
  weapon->right = nullptr;
  const auto beside = [this](UIInteractive& from, int columns, int rows, UIInteractive& otherwise) {
    UIInteractive* nearest = &otherwise;
    int least = std::numeric_limits<int>::max();
    for (const auto& node : strenthenUIList) {
      const int away = node->x - from.x;
      if (node->y != from.y + rows || away * columns < 0 || node.get() == &from) continue;
      if (std::abs(away) >= least) continue;
      least = std::abs(away);
      nearest = node.get();
    }
    return nearest;
  };
  for (const auto& node : strenthenUIList) {
    node->left = beside(*node, -1, 0, *weapon);
    node->right = beside(*node, 1, 0, *node);
    node->up = beside(*node, 0, -1, *node);
    node->down = beside(*node, 0, 1, *node);
    if (node->y == 0 && node->left == weapon) weapon->right = node;
    if (currentEquipStrengthen && static_cast<int>(node->id) == currentEquipStrengthen->id) now = node.get();
  }
  interactives = equipGrid->cells;
  interactives.insert(interactives.end(), strenthenUIList.begin(), strenthenUIList.end());
  nowUIInteractive = now;
}

// --- What it costs

std::vector<const EquipStrengthenTable*> UIEquipStrenthen::GetEquipStrengthenTableByWeaponID(
    std::uint32_t wid) {
  auto rows = ConfigDataManager::GetDataArrByName<EquipStrengthenTable>();
  std::erase_if(rows, [wid](const auto* row) { return row->belongsId != wid; });
  return rows;
}

std::string UIEquipStrenthen::ChangeColorTxt(const std::string& s, const Color& color) {
  const auto part = [](float value) { return std::lround(std::clamp(value, 0.0f, 1.0f) * 255); };
  char digits[16];
  std::snprintf(digits, sizeof digits, "%02lX%02lX%02lX", part(color.r), part(color.g), part(color.b));
  return "[" + std::string(digits) + "]" + s + "[-]";
}

void UIEquipStrenthen::InitStrenthenCostList(const EquipStrengthen& item) {
  maxTime = equipData->GetStrengthenInfo(item.id) >= item.totalCount;
  hasAllMaterial = hasGold = true;
  std::string text;
  const auto line = [&text](const std::string& name, int held, int need) {
    text += ChangeColorTxt(name + " " + std::to_string(held) + "/" + std::to_string(need) + "\n",
                           held < need ? QVConfig::uiWindowDisableColor : QVConfig::uiWindowNormalColor);
    return held >= need;
  };
  for (const MaterialItem& material : item.material)
    hasAllMaterial &=
        line(NameOf(TableService::GetItemTable(material.id)), CountMaterial(material.id), material.number);
  hasGold = line(Say("金币"), sceneProxy->saveData->playerData.goldCoin, item.gold);
  costLabel->text = text;
  ActiveButton(startMaking.get(), hasAllMaterial && hasGold, true);
}

// --- Strengthening

void UIEquipStrenthen::Strengthen() {
  if (!currentEquipStrengthen || !equipData) return;
  const EquipStrengthen& node = *currentEquipStrengthen;
  if (!equipData->CheckStrengthenOpen(node.id)) return Refuse("强化提示", "尚未开放");
  InitStrenthenCostList(node);  // the costs may have changed
  if (!node.strengthenable) return;
  if (maxTime) return Refuse("强化失败", "已强化满级");
  if (!hasAllMaterial || !hasGold) return Refuse("强化失败", "材料不足");
  DoStrenthen();
}

void UIEquipStrenthen::DoStrenthen() {
  const auto node = currentEquipStrengthen;
  if (!node || !equipData) return;
  for (const MaterialItem& material : node->material)
    sceneProxy->saveData->bagData.RemoveItem(material.id, material.number);
  GameFacade::GetBagMgr()->DecreaseItemInBag(0, node->gold, EItemType::金币);
  equipData->UpdateStrengthenInfo(node->id);
  if (node->fixedLine && equipData->strengthenLine == 0) equipData->strengthenLine = node->line;
  if (node->attribute.BulletCapacity > 0 || node->attribute.BulletCapacityRatio > 0)
    Notify(QVEventType::CV_HERO_REFIT_INIT);
  Party::WornChanged();
  PlayUISound(kDoneSound);
  InitStrenthenList();
  SetInteractive();
  if (nowUIInteractive) PickOn(&nowUIInteractive->object());
  GameFacade::GetTrackMgr()->CheckMission(EMissionCondition::强化武器, {true});
}

// --- Events

void UIEquipStrenthen::PickOn(Object* obj) {
  UIFrame::PickOn(obj);
  auto* cell = obj ? obj->Get<UIInteractiveStrenthen>() : nullptr;
  if (!cell) return;
  if (cell->isEquip) {
    ChooseWeapon(*cell);
    return SetInteractive();
  }
  SetScale(*obj, kFocusScale);
  ShowPart(obj, "pickOn", true);
  const auto tree = equipData ? equipData->GetStrengthenConfig() : nullptr;
  currentEquipStrengthen = tree ? tree->GetEquipStrengthen(static_cast<int>(cell->id)) : nullptr;
  if (!currentEquipStrengthen) return;
  equipStrenthenDescribe->text =
      Titled(Say(currentEquipStrengthen->name), Say(currentEquipStrengthen->describe));
  InitStrenthenCostList(*currentEquipStrengthen);
  PlayUISound(kMoveSound);
}

void UIEquipStrenthen::EndPickOn(Object* obj) {
  UIFrame::EndPickOn(obj);
  const auto* cell = obj ? obj->Get<UIInteractiveStrenthen>() : nullptr;
  if (!cell || !cell->isStrenthen) return;
  SetScale(*obj, 1);
  ShowPart(obj, "pickOn", false);
}

void UIEquipStrenthen::FocusLabel(Object* obj, bool isFocus, bool pickOn) {
  const auto* cell = obj ? obj->Get<UIInteractiveStrenthen>() : nullptr;
  if (!cell || !cell->isStrenthen) UIFrame::FocusLabel(obj, isFocus, pickOn);
}

// The chosen weapon stays marked while the focus is in its tree.
void UIEquipStrenthen::HandleUIInteractive(UIInteractive* interactive) {
  auto* next = dynamic_cast<UIInteractiveStrenthen*>(interactive);
  if (!next || !next->Active() || next == nowUIInteractive.get()) return;
  auto* before = dynamic_cast<UIInteractiveStrenthen*>(nowUIInteractive.get());
  if (before && before->isStrenthen) before->EndPitchOn();
  if (next->isEquip && currentInteractiveLeft && currentInteractiveLeft.get() != next)
    currentInteractiveLeft->EndPitchOn();
  nowUIInteractive = next;
  next->PitchOn();
}

void UIEquipStrenthen::HandleKeys() {
  if (InputService::CheckUIHandleXDown()) return AnimaButton(startMaking.get(), [this] { Strengthen(); });
  UIFrame::HandleKeys();
}

void UIEquipStrenthen::OnClick(Object* go) {
  if (!go || go != startMaking.get()) return UIFrame::OnClick(go);
  if (CheckClickEffective()) AnimaButton(go, [this] { Strengthen(); });
}

}  // namespace QV
