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
Rows<Row> Draw(const Rows<Row>& rows) {
  if (rows.size() <= 1) return rows;
  std::uint32_t sum = 0;
  for (const Row* row : rows) sum += row->weight;
  const auto drawn = static_cast<std::uint32_t>(Random(0, static_cast<int>(sum)));
  std::uint32_t passed = 0;
  Rows<Row> answers;
  for (const Row* row : rows) {
    const bool hit = passed <= drawn && drawn < passed + row->weight;
    if (row->weight == 0 || (hit && row->probability * 100 > static_cast<float>(Random(0, 100))))
      answers.push_back(row);
    passed += row->weight;
  }
  return answers;
}

}  // namespace QV
