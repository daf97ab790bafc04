#include "menus/making/ui_ornament_collection.h"

#include "data/characters/partner.h"
#include "data/config/qv_config.h"
#include "data/enums/items.h"
#include "data/enums/players.h"
#include "data/tables/config_data.h"
#include "data/tables/table_service.h"
#include "engine/ui/picture.h"
#include "menus/bag/item_words.h"
#include "player/bag/bag_mgr.h"
#include "player/party.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr int kRowEnds[] = {6, 11};  // indices of the ornaments that begin the second and third row
constexpr Color kSpentColor{0.5f, 0.5f, 0.5f, 1};

bool IsSlot(const Object* obj) { return obj && obj->name == "Button"; }

struct Wearer {
  EPlayerId id;
  std::vector<Ref<Object>> UIOrnamentCollection::*shown;
  const char* mark;  // shown on the ornament that he or she wears
};
constexpr Wearer kWearers[] = {
    {EPlayerId::瓦德, &UIOrnamentCollection::vadEquiped, "Choose/VadChoose"},
    {EPlayerId::红莲, &UIOrnamentCollection::diruEquiped, "Choose/DiruChoose"},
};

OrnamentInfo* Worn(const Wearer& who) {
  const SceneProxy* state = SceneProxy::Get();
  if (!state || !state->saveData) return nullptr;
  const int wearer = GameNumber(static_cast<int>(who.id), state->saveData->currentVodEzizId);
  return state->GetPlayerOrnament(static_cast<EPlayerId>(wearer));
}

void ShowEntry(Object& entry, std::uint32_t id) {
  const BagMgr* bag = GameFacade::GetBagMgr();
  ShowPart(&entry, "未获得", !bag || !bag->HasItem(id, 0));
  SetItemPicture(&entry, "Sprite", id);
  const auto wearer = std::ranges::find_if(kWearers, [&](const Wearer& who) {
    const OrnamentInfo* worn = Worn(who);
    return worn && worn->CheckContain(id);
  });
  ShowPart(&entry, "Choose", wearer != std::end(kWearers));
  for (const Wearer& who : kWearers) ShowPart(&entry, who.mark, &who == wearer);
}

}  // namespace

void UIOrnamentCollection::Init(UIBase& parent) {
  UITabChild::Init(parent);
  item->SetActive(false);
  for (const auto& slot : itemLeftList) parent.RegisterAllEvent(slot.get());
}

void UIOrnamentCollection::OpenUI() {
  UITabChild::OpenUI();
  selectedItem = 0;
  DisplayEquipedButton(false);
  RefreshEquiped();
  RefreshOrnament();
}

// --- Worn ornaments

void UIOrnamentCollection::RefreshEquiped() {
  for (const Wearer& who : kWearers) {
    const OrnamentInfo* worn = Worn(who);
    const auto& shown = this->*who.shown;
    for (std::size_t i = 0; i < shown.size(); ++i)
      ChangeEquipedIcon(shown[i].get(), worn && i < worn->idList.size() ? worn->idList[i] : 0);
  }
}

void UIOrnamentCollection::ChangeEquipedIcon(Object* obj, std::uint32_t id) {
  auto* icon = obj ? obj->Find<TextureWidget>("Icon") : nullptr;
  if (!icon) return;
  icon->object().SetActive(id != 0);
  if (!id) return;
  icon->texture = QVConfig::GetItemTexture(id);
  const SaveData* save = SceneProxy::CurrentSave();
  const bool spent = id == EItemId::霸王之卵 && save && save->openData.useBaWangZhiLuang;
  icon->color = spent ? kSpentColor : Color{1, 1, 1, 1};
}

void UIOrnamentCollection::DisplayEquipedButton(bool flag) {
  for (const auto& slot : itemLeftList) slot->object().SetActive(flag);
}

// --- All ornaments

void UIOrnamentCollection::RefreshOrnament() {
  for (const auto& list : itemLists)
    for (Object* old : list->Cells()) Destroy(old);
  itemRightList.clear();
  int index = 0, x = 0, y = 0;
  for (const OrnamentTable* row : ConfigDataManager::GetDataArrByName<OrnamentTable>()) {
    if (y < 2 && index == kRowEnds[y]) {
      ++y;
      x = 0;
    }
    Object* entry = CloneEntry(*item, &itemLists.at(y)->object());
    auto* cell = entry->GetOrAdd<UIInteractive>();
    cell->id = row->id;
    cell->x = x++;
    cell->y = y;
    parentUI->RegisterAllEvent(cell);
    itemRightList.emplace_back(cell);
    ShowEntry(*entry, row->id);
    ++index;
  }
  for (const auto& list : itemLists) list->Reposition();
  parentUI->InteractiveUIInit(itemRightList, true);
}

void UIOrnamentCollection::Describe(std::uint32_t id) {
  const ItemTable* row = id ? TableService::GetItemTable(id) : nullptr;
  nameLabel->text = NameOf(row);
  describeLabel->text = AboutItem(row);
}

// --- Choosing

void UIOrnamentCollection::Trigger(Object* obj) {
  if (IsSlot(obj)) {
    if (const auto* slot = obj->Get<UIInteractiveOrnament>(); slot && selectedItem) Wear(*slot);
    return;
  }
  const auto* cell = obj ? obj->Get<UIInteractive>() : nullptr;
  const Object* missing = obj ? obj->Find("未获得") : nullptr;
  if (!cell || !missing || missing->activeSelf()) return;
  selectedItem = cell->id;
  DisplayEquipedButton(true);
  parentUI->InteractiveUIInit({itemLeftList.begin(), itemLeftList.end()}, true);
}

// An ornament is in one slot only, and worn by one character.
void UIOrnamentCollection::Wear(const UIInteractiveOrnament& slot) {
  const auto* row = ConfigDataManager::GetDataById<OrnamentTable>(selectedItem);
  const auto wearer = static_cast<EPlayerId>(slot.characterId);
  const auto chosen = std::ranges::find(kWearers, wearer, &Wearer::id);
  OrnamentInfo* worn = chosen != std::end(kWearers) ? Worn(*chosen) : nullptr;
  if (!row || !worn) return;
  for (const auto& [id, info] : parentUI->sceneProxy->saveData->playerData.infoDic)
    for (std::size_t i = 0; info && i < info->ornament.idList.size(); ++i)
      if (info->ornament.idList[i] == selectedItem) info->ornament.RemoveOrnament(static_cast<int>(i));
  worn->SetOrnament(slot.ornamentPlot, *row);
  Party::WornChanged();
  selectedItem = 0;
  DisplayEquipedButton(false);
  RefreshEquiped();
  RefreshOrnament();
}

void UIOrnamentCollection::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  if (IsSlot(obj)) return UITabChild::OnFocus(obj, isFocus, pickOn);
  if (!obj || !isFocus || selectedItem) return;
  choosePickOn->SetPosition(obj->position());
  if (const auto* cell = obj->Get<UIInteractive>()) Describe(cell->id);
}

void UIOrnamentCollection::OnHoverOver(Object* obj) {
  if (IsSlot(obj) && !parentUI->HasFocus(obj)) {
    PlayUISound(kMoveSound);
    return parentUI->HandleUIInteractive(obj->Get<UIInteractive>());
  }
  PickOn(obj);
}

void UIOrnamentCollection::ReturnToOrnaments() {
  selectedItem = 0;
  DisplayEquipedButton(false);
  parentUI->InteractiveUIInit(itemRightList, true);
}

void UIOrnamentCollection::OnClick(Object* obj) {
  if (!parentUI->CheckClickEffective()) return;
  if (selectedItem && !IsSlot(obj)) ReturnToOrnaments();
  if (auto* cell = obj ? obj->Get<UIInteractive>() : nullptr) parentUI->HandleUIInteractive(cell);
  Trigger(obj);
}

}  // namespace QV
