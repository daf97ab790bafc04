// One line of a list of saves, for scripts that make such lists.
#pragma once

#include "data/enums/names.h"
#include "engine/types/type.h"

namespace QV {

struct SaveEntry : engine::Record {
  int chapter = 1, part = 1;
  EGameMap eGameMap = {};
  engine::DateTime time;
  RECORD(SaveEntry, chapter, part, eGameMap, time)
};

struct CompareSaveEntry {
  // Compares by part. Negative: x comes first; 0: equal. Null comes before all others.
  static int Compare(const SaveEntry* x, const SaveEntry* y);
};

}  // namespace QV
