// Checks rooms against the rest of the content.
#pragma once

#include <map>
#include <set>
#include <string>

namespace pack {

// Given the file Data/Map/map.gdata, all templates by their paths, and the enemies that can stand in a room. Whoever stands
// anywhere in a room must stand in its battle area, too: else its enemies let him be. Each thing in a room has its own
// resourceId. Throws a DataError.
void CheckRooms(const std::string& maps, const std::map<std::string, std::string>& templates,
                const std::set<std::string>& enemies);

}  // namespace pack
