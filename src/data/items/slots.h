// Slots for items that a character carries or wears. An item is in one slot at most; 0 is an empty slot.
#pragma once

#include <vector>

#include "engine/types/type.h"

struct ItemTable;
struct OrnamentTable;

namespace QV {

// Three slots: the hero's quick items, or the partner's snacks.
struct PocketInfo : engine::Record {
  std::vector<std::uint32_t> idList{0, 0, 0};
  RECORD(PocketInfo, idList)

  bool CheckContain(std::uint32_t eItemId) const;
  void SetPocket(int index, const ItemTable& a);  // removes it from any other slot
  void RemovePocket(int index);
  std::vector<const ItemTable*> GetTableList() const;  // rows of the items, in the order of the slots
  const ItemTable* GetItemById(int eItemId) const;     // null unless it is in a slot
  const ItemTable* GetItemByIndex(int index) const;
};

// Two slots: the ornaments that the character wears.
struct OrnamentInfo : engine::Record {
  std::vector<std::uint32_t> idList{0, 0};
  RECORD(OrnamentInfo, idList)

  bool CheckContain(std::uint32_t eItemId) const;
  void SetOrnament(int index, const OrnamentTable& a);
  void RemoveOrnament(int index);
  std::vector<const OrnamentTable*> GetTableList() const;
  const OrnamentTable* GetOrnamentById(int eItemId) const;
  const OrnamentTable* GetOrnamentByIndex(int index) const;
};

}  // namespace QV
