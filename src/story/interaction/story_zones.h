// Places of a room where the story goes on as soon as the hero walks into them. They are known by the names of their
// objects, and each is a row in the .cpp.
#pragma once

#include <string>

namespace QV {

class Hero;

void EnterStoryZone(const std::string& zone, Hero& hero);  // nothing for any other place

}  // namespace QV
