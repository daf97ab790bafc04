// Base of everything that is loaded from the game's data: pictures, sounds, templates, texts.
#pragma once

#include <string>

namespace engine {

class Asset {
 public:
  virtual ~Asset() = default;
  std::string path;  // normalised; empty for assets made by code
  std::string name;  // last part of the path, without extension
};

}  // namespace engine
