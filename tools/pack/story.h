// Checks missions, and that the player cannot miss a talk that one of them needs.
#pragma once

#include "pack/names.h"

namespace pack {

// Takes the record files by their paths. Logs each mistake with its file.
void CheckStory(const std::map<std::string, PackedFile>& records);

}  // namespace pack
