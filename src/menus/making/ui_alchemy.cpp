#include "menus/making/ui_alchemy.h"

#include "data/tables/table_service.h"
#include "engine/core/patch.h"
#include "framework/helper/text.h"
#include "menus/bag/item_words.h"
#include "menus/item_lists.h"
#include "player/bag/bag_mgr.h"

namespace QV {

std::vector<Making> UIAlchemy::Offers(int tab) const {
  std::vector<Making> offers;
  for (const AlchemyTable* row : TableService::Instance()->GetAlchemyTablesByLevel(tab))
    if (auto costs = ReadItems(row->costIdName)) {
      const auto kind = static_cast<EItemType>(row->itemType);
      offers.push_back(
          {row->id, row->name, *ItemData::Create(row->alchemyId, row->alchemyNum, kind), std::move(*costs)});
    }
  return offers;
}

void UIAlchemy::StartMaking() {
  const Making* one = Chosen();
  BagMgr* bag = GameFacade::GetBagMgr();
  if (!one || !bag) return;
  const ItemData& product = one->product;
  const int made = product.num * chooseNum;
  if (bag->Exchange(Times(one->costs, chooseNum), {ItemData::Create(product.itemId, made, product.itemType)}))
    AddResult(FormatText(Say("{0}x{1}"), {NameOf(TableService::GetItemTable(product.itemId)), made}));
  ShowCosts();
}

}  // namespace QV
