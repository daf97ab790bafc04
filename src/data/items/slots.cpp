/*
 * Serves pockets and ornaments with the same helpers over a list of ids. Changes go through Put,
 * which keeps an item from filling two slots; table rows are fetched through RowOf, which answers
 * for ids that are in a slot. The helpers do not resize the list, so the index of a slot stays
 * valid.
 */
#include "data/items/slots.h"

#include <algorithm>

#include "data/tables/config_data.h"
#include "data/tables/items.h"

namespace QV {

namespace {

using Slots = std::vector<std::uint32_t>;

bool Holds(const Slots& slots, std::uint32_t id) { return std::ranges::count(slots, id) > 0; }

void Put(Slots& slots, int index, std::uint32_t id) {
  if (index < 0 || index >= static_cast<int>(slots.size())) return;
  // The item leaves its old slot first: putting 5 at index 2 of {5, 7, 0} gives {0, 7, 5}. Removal
  // passes 0 and needs no search.
  if (id != 0) std::ranges::replace(slots, id, 0u);
  slots[index] = id;
}

template <class Table>
const Table* RowOf(const Slots& slots, std::uint32_t id) {
  // 0 must be ruled out, because Holds finds it as soon as one slot is empty.
  return id != 0 && Holds(slots, id) ? ConfigDataManager::GetDataById<Table>(id) : nullptr;
}

template <class Table>
const Table* RowAt(const Slots& slots, int index) {
  return index >= 0 && index < static_cast<int>(slots.size()) ? RowOf<Table>(slots, slots[index]) : nullptr;
}

template <class Table>
std::vector<const Table*> Rows(const Slots& slots) {
  // Empty slots are left out, so a position here is not a slot index: {0, 7, 5} gives at most two
  // rows, 7 before 5.
  std::vector<const Table*> rows;
  for (const std::uint32_t id : slots)
    if (const Table* row = RowOf<Table>(slots, id)) rows.push_back(row);
  return rows;
}

}  // namespace

bool PocketInfo::CheckContain(std::uint32_t eItemId) const { return Holds(idList, eItemId); }

void PocketInfo::SetPocket(int index, const ItemTable& a) { Put(idList, index, a.id); }

void PocketInfo::RemovePocket(int index) { Put(idList, index, 0); }

std::vector<const ItemTable*> PocketInfo::GetTableList() const { return Rows<ItemTable>(idList); }

const ItemTable* PocketInfo::GetItemById(int eItemId) const {
  return RowOf<ItemTable>(idList, static_cast<std::uint32_t>(eItemId));
}

const ItemTable* PocketInfo::GetItemByIndex(int index) const { return RowAt<ItemTable>(idList, index); }

bool OrnamentInfo::CheckContain(std::uint32_t eItemId) const { return Holds(idList, eItemId); }

void OrnamentInfo::SetOrnament(int index, const OrnamentTable& a) { Put(idList, index, a.id); }

void OrnamentInfo::RemoveOrnament(int index) { Put(idList, index, 0); }

std::vector<const OrnamentTable*> OrnamentInfo::GetTableList() const { return Rows<OrnamentTable>(idList); }

const OrnamentTable* OrnamentInfo::GetOrnamentById(int eItemId) const {
  return RowOf<OrnamentTable>(idList, static_cast<std::uint32_t>(eItemId));
}

const OrnamentTable* OrnamentInfo::GetOrnamentByIndex(int index) const {
  return RowAt<OrnamentTable>(idList, index);
}

}  // namespace QV
