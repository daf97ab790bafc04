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
  if (id != 0) std::ranges::replace(slots, id, 0u);
  slots[index] = id;
}

template <class Table>
const Table* RowOf(const Slots& slots, std::uint32_t id) {
  return id != 0 && Holds(slots, id) ? ConfigDataManager::GetDataById<Table>(id) : nullptr;
}

template <class Table>
const Table* RowAt(const Slots& slots, int index) {
  return index >= 0 && index < static_cast<int>(slots.size()) ? RowOf<Table>(slots, slots[index]) : nullptr;
}

template <class Table>
std::vector<const Table*> Rows(const Slots& slots) {
  std::vector<const Table*> rows;
  for (const std::uint32_t id : slots)
    if (const Table* row = RowOf<Table>(slots, id)) rows.push_back(row);
  return rows;
}

}  // namespace

bool PocketInfo::CheckContain(std::uint32_t eItemId) const {
  PATCHABLE(PocketInfo::CheckContain, eItemId);
  return Holds(idList, eItemId);
}

void PocketInfo::SetPocket(int index, const ItemTable& a) {
  PATCHABLE(PocketInfo::SetPocket, index, a);
  Put(idList, index, a.id);
}

void PocketInfo::RemovePocket(int index) {
  PATCHABLE(PocketInfo::RemovePocket, index);
  Put(idList, index, 0);
}

std::vector<const ItemTable*> PocketInfo::GetTableList() const {
  PATCHABLE(PocketInfo::GetTableList);
  return Rows<ItemTable>(idList);
}

const ItemTable* PocketInfo::GetItemById(int eItemId) const {
  PATCHABLE(PocketInfo::GetItemById, eItemId);
  return RowOf<ItemTable>(idList, static_cast<std::uint32_t>(eItemId));
}

const ItemTable* PocketInfo::GetItemByIndex(int index) const {
  PATCHABLE(PocketInfo::GetItemByIndex, index);
  return RowAt<ItemTable>(idList, index);
}

bool OrnamentInfo::CheckContain(std::uint32_t eItemId) const {
  PATCHABLE(OrnamentInfo::CheckContain, eItemId);
  return Holds(idList, eItemId);
}

void OrnamentInfo::SetOrnament(int index, const OrnamentTable& a) {
  PATCHABLE(OrnamentInfo::SetOrnament, index, a);
  Put(idList, index, a.id);
}

void OrnamentInfo::RemoveOrnament(int index) {
  PATCHABLE(OrnamentInfo::RemoveOrnament, index);
  Put(idList, index, 0);
}

std::vector<const OrnamentTable*> OrnamentInfo::GetTableList() const {
  PATCHABLE(OrnamentInfo::GetTableList);
  return Rows<OrnamentTable>(idList);
}

const OrnamentTable* OrnamentInfo::GetOrnamentById(int eItemId) const {
  PATCHABLE(OrnamentInfo::GetOrnamentById, eItemId);
  return RowOf<OrnamentTable>(idList, static_cast<std::uint32_t>(eItemId));
}

const OrnamentTable* OrnamentInfo::GetOrnamentByIndex(int index) const {
  PATCHABLE(OrnamentInfo::GetOrnamentByIndex, index);
  return RowAt<OrnamentTable>(idList, index);
}

}  // namespace QV
