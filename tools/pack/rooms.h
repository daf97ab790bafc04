// Finds out where nobody can walk in a room, and checks rooms against the rest of the content.
#pragma once

#include <map>
#include <set>
#include <string>

namespace engine {
class Template;
}

namespace pack {

// Returns the file Data/Map/Obstacle/NAME.gdata of a room: the cells that its colliders block.
std::string FindCells(const engine::Template& room);

// Takes the file Data/Map/map.gdata, all templates by their paths, and the names of enemies that have a model. Throws a
// DataError if a room has another enemy, or two things with the same resourceId, or if its battle area does not cover
// all of it: enemies ignore players outside of that area.
void CheckRooms(const std::string& maps, const std::map<std::string, std::string>& templates,
                const std::set<std::string>& enemies);

}  // namespace pack
