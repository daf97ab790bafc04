#include "menus/bag/item_words.h"

#include "data/config/qv_config.h"
#include "data/tables/items.h"
#include "data/tables/table_service.h"
#include "engine/ui/picture.h"
#include "framework/helper/qv_helper.h"
#include "player/bag/bag_mgr.h"

namespace QVFw {

using QV::QVHelper;

std::string NameOf(const ItemTable* item) { return item ? Say(item->name) : std::string(); }

std::string AboutItem(const ItemTable* item) {
  return item ? QVHelper::WrapLine(Say(item->describe)) : std::string();
}

std::string NameAndAbout(const ItemTable* item) {
  return item ? Titled(NameOf(item), AboutItem(item)) : std::string();
}

std::string Titled(const std::string& title, const std::string& text) {
  return QVHelper::BoldText(title) + "\n" + text;
}

void ShowItem(const Object& row, std::uint32_t itemId) {
  SetText(&row, "name", NameOf(QV::TableService::GetItemTable(itemId)));
  SetItemPicture(&row, "icon", itemId);
}

void SetItemPicture(const Object* cell, std::string_view picture, std::uint32_t itemId) {
  if (auto* shown = cell ? cell->Find<TextureWidget>(picture) : nullptr)
    shown->texture = QV::QVConfig::GetItemTexture(itemId);
}

std::string Owned(std::uint32_t itemId) {
  const QV::BagMgr* bag = QV::GameFacade::GetBagMgr();
  const auto item = bag ? bag->GetItemData(itemId) : nullptr;
  return "x" + std::to_string(item ? item->num : 0);
}

}  // namespace QVFw
