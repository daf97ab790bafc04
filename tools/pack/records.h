// Makes record files from JSON.
#pragma once

#include <string>

#include "engine/assets/described_json.h"

namespace pack {

// The root is a record that names its class, {"class": "QV.SetupConfig", …}, or a table: a list whose first
// row holds the column names. `name` is the class of a table's rows. Throws an engine::DataError.
//
// Entries of event scripts, tasks, missions and attacks start with the game's default values: write only what
// differs. An entry of an event script has two more members, for its flags:
//
//   {"class": "QV.SceneOperation", "name": "创建场景", "wait": true, …}     later entries wait for this one
//   {"class": "QV.AudioOperation", "name": "水声", "selected": true, …}    plays even if only selected entries do
std::string MakeRecordFile(const std::string& name, const engine::Json& source);

// Throws an engine::DataError if the record does not fit the class.
void CheckRecord(const engine::Type& type, const engine::Json& source);

}  // namespace pack
