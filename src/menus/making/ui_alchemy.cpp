#include "menus/making/ui_alchemy.h"

#include "data/tables/table_service.h"
#include "menus/item_lists.h"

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
  if (!one) return;
  ItemData made = one->product;
  made.num *= chooseNum;
  Exchange(Times(one->costs, chooseNum), made);
}

}  // namespace QV
