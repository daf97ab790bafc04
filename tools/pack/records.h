// JSON becomes record files.
#pragma once

#include <string>

#include "engine/assets/described_json.h"

namespace pack {

// The root is a record that names its class, {"class": "QV.SetupConfig", …}, or a table: a list whose first
// row holds the column names. A table's rows are of the class that it is named after. Throws an
// engine::DataError.
//
// Entries of event scripts, tasks, missions and attacks begin with what the game gives a new one, so only what
// differs is written. An entry of an event script also knows two words for its flags:
//
//   {"class": "QV.SceneOperation", "name": "创建场景", "wait": true, …}     the script waits for it
//   {"class": "QV.AudioOperation", "name": "水声", "selected": true, …}    also plays when only such ones do
std::string MakeRecordFile(const std::string& name, const engine::Json& source);

// Throws when the record would not fit the class.
void CheckRecord(const engine::Type& type, const engine::Json& source);

}  // namespace pack
