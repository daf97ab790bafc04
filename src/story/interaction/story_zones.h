// Zones of a room that advance the story when the hero walks in. A zone is found by its object's name; each is a row in
// the .cpp.
#pragma once

#include <string>

namespace QV {

class Hero;

void EnterStoryZone(const std::string& zone, Hero& hero);   // does nothing for an unknown zone
void StayInStoryZone(const std::string& zone, Hero& hero);  // begins a talk that was put off

}  // namespace QV
