#include "menus/house/ui_house_decorate.h"

#include "data/enums/game.h"
#include "data/lookup.h"
#include "data/tables/table_service.h"
#include "engine/core/patch.h"
#include "engine/ui/label.h"
#include "fx/scene_camera_mgr.h"
#include "menus/bag/item_words.h"
#include "player/bag/bag_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/furniture.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr int kListColumn = 1;  // column of the list, beside the buttons

// Returns the parent of the room's furniture; null in any other room.
Object* FurnitureParent() {
  const MapMgr* map = GameFacade::GetMapMgr();
  return map && map->nowMapTrans ? map->nowMapTrans->Find("可更换组件") : nullptr;
}

}  // namespace

void UIHouseDecorate::Init(const Value::List& data) {
  UIFrame::Init(data);
  if (!FurnitureParent()) {
    QVLogger::LogWarning("这里不能装饰房间");
    return Close(nullptr);
  }
  for (const auto& button : interactivesTypeList) {
    RegisterAllEvent(button.get());
    RefreshFurnitureIcon(&button->object());
  }
  InteractiveUIInit(interactivesTypeList, true);
}

// The room stays visible while the player changes it.
void UIHouseDecorate::Show() {
  UIFrame::Show();
  if (SceneCameraMgr* camera = GameFacade::GetCameraMgr()) camera->CloseBlur();
  if (framBg) framBg->object().SetActive(false);
  if (auto* shade = mask ? mask->Find<Widget>("mask") : nullptr) shade->color.a = 0;
}

void UIHouseDecorate::OnClick(Object* go) {
  UIFrame::OnClick(go);
  if (CheckClickEffective()) Use(go);
}

void UIHouseDecorate::Trigger(Object* obj) { Use(obj); }

void UIHouseDecorate::Use(Object* obj) {
  if (!obj) return;
  PlayUISound(kChooseSound);
  if (obj->parent() == &furnitureList->object()) return DoDecorate(obj);
  SwitchFurnitureType(obj);
  CreateFurnitureList();
}

void UIHouseDecorate::SwitchFurnitureType(Object* obj) {
  PATCHABLE(UIHouseDecorate::SwitchFurnitureType, obj);
  for (const FurnitureSlot& slot : FurnitureSlots())
    if (obj->name == slot.key) current_ = &slot;
}

void UIHouseDecorate::CreateFurnitureList() {
  const BagMgr* bag = GameFacade::GetBagMgr();
  if (!current_ || !bag) return;
  furnitureList->Clear();
  for (const auto& item : bag->GetItemListByType(EItemType::珍贵)) {
    const ItemTable* row = TableService::GetItemTable(item->itemId);
    if (!row || !row->choosable || row->id - current_->firstId >= kIdsPerSlot) continue;
    auto& cell = furnitureList->Add(row->name);
    cell.id = row->id;
    cell.x = kListColumn;
  }
  const auto& rows = furnitureList->cells;
  if (!rows.empty()) rows.back()->down = rows.back();  // else the focus would go on to a button further down
  furnitureList->Show([](Object& row, UIInteractive& cell) { ShowItem(row, cell.id); });
  const Ref<UIInteractive> type = nowUIInteractive;
  auto cells = interactivesTypeList;
  cells.insert(cells.end(), rows.begin(), rows.end());
  InteractiveUIInit(cells, false);
  HandleUIInteractive(rows.empty() ? type.get() : rows.front().get());
}

void UIHouseDecorate::RefreshFurnitureIcon(Object* obj) {
  PATCHABLE(UIHouseDecorate::RefreshFurnitureIcon, obj);
  const std::uint32_t id = data::Lookup(GameFacade::GetMapMgr()->furnitureDic, obj->name);
  SetItemPicture(obj, "icon", id);
  SetText(obj, "Label", NameOf(TableService::GetItemTable(id)));
}

void UIHouseDecorate::DoDecorate(Object* row) {
  PATCHABLE(UIHouseDecorate::DoDecorate, row);
  const auto* cell = row->Get<UIInteractive>();
  Object* room = FurnitureParent();
  if (!cell || !current_ || !room || !PlaceFurniture(*room, *current_, cell->id)) return;
  MapMgr* map = GameFacade::GetMapMgr();
  map->furnitureDic[current_->key] = cell->id;
  if (SaveData* save = SceneProxy::CurrentSave()) save->furnitureDic = map->furnitureDic;
  for (const auto& button : interactivesTypeList)
    if (button->object().name == current_->key) RefreshFurnitureIcon(&button->object());
}

}  // namespace QV
