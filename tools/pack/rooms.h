// Checks rooms against the rest of the content.
#pragma once

#include <set>
#include <string>

namespace pack {

// Given the file Data/Map/map.gdata, the paths of all assets, and the enemies that can stand in a room. Throws a
// DataError.
void CheckRooms(const std::string& maps, const std::set<std::string>& assets,
                const std::set<std::string>& enemies);

}  // namespace pack
