#include "menus/illustration/ui_illustration.h"

#include "app/resources/resource_mgr.h"
#include "data/tables/table_service.h"
#include "framework/helper/qv_helper.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

std::shared_ptr<Texture> PictureOf(const std::string& name) {
  return ResourceMgr::Load<Texture>("Texture\\图鉴\\" + name + ".png");
}

}  // namespace

void UIIllustration::Init(const Value::List& data) {
  UIFrame::Init(data);
  AddPanels({&uiRole, &uiInfluence});
}

// --- A page

void UIIllustrationChild::Init(UIBase& parent) {
  UITabChild::Init(parent);
  entries_ = Entries();
  std::erase_if(entries_, [](const Entry& entry) { return !PictureOf(entry.name); });
  picture->object().SetActive(false);
  for (const Entry& entry : entries_) list->Add(entry.name).id = entry.id;
  list->Show(
      [this](Object& row, UIInteractive& cell) { SetText(&row, "name", Say(EntryOf(cell.id)->shownName)); });
}

void UIIllustrationChild::OpenUI() {
  UITabChild::OpenUI();
  parentUI->InteractiveUIInit(list->cells, true);
}

std::vector<UIIllustrationChild::Entry> UIIllustrationChild::Entries() const { return {}; }

const UIIllustrationChild::Entry* UIIllustrationChild::EntryOf(std::uint32_t id) const {
  const auto found = std::ranges::find(entries_, id, &Entry::id);
  return found == entries_.end() ? nullptr : &*found;
}

void UIIllustrationChild::PickOn(Object* obj) {
  UITabChild::PickOn(obj);
  const auto* cell = obj ? obj->Get<UIInteractive>() : nullptr;
  const Entry* entry = cell ? EntryOf(cell->id) : nullptr;
  if (!entry) return;
  picture->texture = PictureOf(entry->name);
  picture->object().SetActive(true);
  title->text = Say(entry->shownName);
}

void UIIllustrationChild::EndPickOn(Object* obj) {
  UITabChild::EndPickOn(obj);
  picture->object().SetActive(false);
}

// --- What they list

std::vector<UIIllustrationChild::Entry> UIIllustrationRole::Entries() const {
  std::vector<Entry> entries;
  const SceneProxy* state = parentUI->sceneProxy;
  if (!state || !state->saveData) return entries;
  for (const int id : state->saveData->openData.illustrationOpen) {
    const std::string name = QVHelper::GetCharacterName(id);
    if (std::ranges::find(entries, name, &Entry::name) != entries.end())
      continue;  // the same person with another id, for fights
    entries.push_back({static_cast<std::uint32_t>(id), name, TableService::GetCharacterName(id)});
  }
  return entries;
}

std::vector<UIIllustrationChild::Entry> UIIllustrationInfluence::Entries() const {
  std::vector<Entry> entries;
  for (const std::string& name : nameArr)
    entries.push_back({static_cast<std::uint32_t>(entries.size()), name, name});
  return entries;
}

}  // namespace QV
