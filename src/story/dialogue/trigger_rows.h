// Tables whose rows answer to an event. A row names the event in triggerIn: "4,110" is event kind 4, with character
// 110; further parts are ignored. Several rows may answer to the same event.
#pragma once

#include <string>
#include <vector>

#include "data/tables/config_data.h"
#include "engine/core/random.h"
#include "framework/helper/text.h"

namespace QV {

template <class Row>
using Rows = std::vector<const Row*>;

inline std::string TriggerKey(const std::string& triggerIn) {
  const auto first = triggerIn.find(',');
  return first == std::string::npos ? triggerIn : triggerIn.substr(0, triggerIn.find(',', first + 1));
}

template <class Row>
Dictionary<std::string, Rows<Row>> RowsByTrigger() {
  Dictionary<std::string, Rows<Row>> byKey;
  for (const Row* row : ConfigDataManager::GetDataArrByName<Row>())
    if (!row->triggerIn.empty()) byKey[TriggerKey(row->triggerIn)].push_back(row);
  return byKey;
}

// Picks the rows that answer. A single row always does. Of several, all without weight do, and at most one of the
// others: it is drawn by weight, and then its probability decides.
template <class Row>
Rows<Row> Draw(Rows<Row> rows) {
  if (rows.size() <= 1) return rows;
  const auto found = RandomByWeight(rows, &Row::weight);
  const Row* drawn = found != rows.end() ? *found : nullptr;
  if (drawn && drawn->probability * 100 <= static_cast<float>(Random(0, 100))) drawn = nullptr;
  std::erase_if(rows, [drawn](const Row* row) { return row->weight > 0 && row != drawn; });
  return rows;
}

}  // namespace QV
