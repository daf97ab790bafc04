// Story actions that no event script can do. A task names them among its special movies.
#pragma once

#include <string>

namespace QVFw {

enum class StoryDeed {
  None,  // the name is that of a script
  Done,
  InPlaceOfMovie,  // done, and the task's own script is not played this time
};

// Some actions ask the player first, or begin once the screen is covered; the task does not wait for them.
StoryDeed DoStoryDeed(const std::string& name);
bool IsStoryDeed(const std::string& name);

}  // namespace QVFw
