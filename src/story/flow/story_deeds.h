// Deeds of the story that no event script can do: a task names them among its special movies.
#pragma once

#include <string>

namespace QVFw {

enum class StoryDeed {
  None,  // that is the name of a script
  Done,
  InPlaceOfMovie,  // and the task's own script is not to be played this time
};

// Some ask the player first, or begin behind a cover; the task does not wait for them.
StoryDeed DoStoryDeed(const std::string& name);
bool IsStoryDeed(const std::string& name);

}  // namespace QVFw
