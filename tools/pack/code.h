// Checks what the content and the game's code take from one another.
#pragma once

#include <set>
#include <string>

namespace pack {

// Whether each operation that a script replaces is there. Throws a DataError that names the line.
void CheckPatches(const std::string& script);

// Whether the templates that fights show are there, with the components that their code looks for. Logs what is not.
void CheckPools(const std::set<std::string>& assets);

}  // namespace pack
