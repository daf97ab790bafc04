// Checks that no step of a story can be lost, as far as its files show.
#pragma once

#include "pack/names.h"

namespace pack {

// Given the record files by their paths. Logs each mistake with its file.
void CheckStory(const std::map<std::string, PackedFile>& records);

}  // namespace pack
