#include "data/save/save_entry.h"

namespace QV {

int CompareSaveEntry::Compare(const SaveEntry* x, const SaveEntry* y) {
  if (!x || !y) return static_cast<int>(x != nullptr) - static_cast<int>(y != nullptr);
  return x->part < y->part ? -1 : x->part > y->part;
}

}  // namespace QV
