// Checks scripts, and the templates that the code's object pools need.
#pragma once

#include <set>
#include <string>

namespace pack {

// Throws a DataError with the line if a script is not valid Lua, or replaces an operation that does not exist.
void CheckScript(const std::string& script);

// Logs an error for each object pool whose template is missing, or lacks a component that the game's code needs.
void CheckPools(const std::set<std::string>& assets);

}  // namespace pack
