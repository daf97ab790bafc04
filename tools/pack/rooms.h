// Finds out where nobody can walk in a room, and checks rooms against the rest of the content.
#pragma once

#include <set>
#include <string>

namespace engine {
class Template;
}

namespace pack {

// Returns the file Data/Map/Obstacle/NAME.gdata of a room: the cells that its colliders block.
std::string FindCells(const engine::Template& room);

// Takes the file Data/Map/map.gdata, the paths of all assets, and the names of enemies that have a model. Throws a
// DataError for the first mistake: a room without a template, a door that leads nowhere, somebody who stands in a wall, an
// unknown enemy, two things with the same resourceId, or a battle area that does not cover its room, as enemies ignore
// players outside of it.
void CheckRooms(const std::string& maps, const std::set<std::string>& assets,
                const std::set<std::string>& enemies);

}  // namespace pack
