// Writes the list of all bundles. The game reads it to find each bundle and the bundles that it depends on.
#pragma once

#include <string>
#include <vector>

#include "engine/assets/assets.h"

namespace pack {

struct ListedBundle {
  std::string path;                // of its asset
  std::string file;                // its name in the folder
  std::string hash;                // of its content
  std::vector<std::string> needs;  // paths of the assets it depends on
};

// The list as the game reads it, and the same as lines of text.
std::string BinaryList(const std::vector<ListedBundle>& bundles);
std::string TextList(const std::vector<ListedBundle>& bundles);

}  // namespace pack
