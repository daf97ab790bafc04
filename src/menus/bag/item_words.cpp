#include "menus/bag/item_words.h"

#include "data/tables/items.h"
#include "data/text/localization_service.h"
#include "framework/helper/qv_helper.h"
#include "menus/bag/bag_mgr.h"

namespace QVFw {

using QV::QVHelper;

std::string Say(const std::string& text) { return QV::LocalizationService::Instance()->Translate(text); }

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

std::string Owned(std::uint32_t itemId) {
  const QV::BagMgr* bag = QV::GameFacade::GetBagMgr();
  const auto item = bag ? bag->GetItemData(itemId) : nullptr;
  return "x" + std::to_string(item ? item->num : 0);
}

}  // namespace QVFw
