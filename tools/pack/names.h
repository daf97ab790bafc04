// Checks references from tables, story files and labels: to lines, scripts, missions, items, characters and texts.
#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

namespace pack {

struct PackedFile {
  std::string file;   // for messages
  std::string bytes;  // as the game reads it
};

// Takes the record files by their paths, the templates, and the paths of all assets. Logs each reference to something
// that does not exist, with its file and place.
void CheckNames(const std::map<std::string, PackedFile>& records, const std::vector<PackedFile>& templates,
                const std::set<std::string>& assets);

}  // namespace pack
