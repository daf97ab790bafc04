// Checks names that content and code must agree on: of patched operations and of pooled templates.
#pragma once

#include <set>
#include <string>

namespace pack {

// Throws a DataError with the line if a script replaces an operation that does not exist.
void CheckPatches(const std::string& script);

// Logs an error for each object pool whose template is missing, or lacks a component that the game's code needs.
void CheckPools(const std::set<std::string>& assets);

}  // namespace pack
