// JSON becomes record files.
#pragma once

#include <string>

#include "engine/assets/described_json.h"

namespace pack {

// The root is a record that names its class, {"class": "QV.SetupConfig", …}, or a table: a list whose first
// row holds the column names. A table's rows are of the class that it is named after. Throws an
// engine::DataError.
std::string MakeRecordFile(const std::string& name, const engine::Json& source);

}  // namespace pack
