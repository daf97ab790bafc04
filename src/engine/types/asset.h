// Base of everything that is loaded from the game's data: pictures, sounds, templates, texts.
#pragma once

#include <memory>
#include <string>

namespace engine {

class Asset {
 public:
  virtual ~Asset() = default;
  std::string path;  // normalised; empty for assets made by code
  std::string name;  // last part of the path, without extension

  // What serves where another kind is asked for: a sprite's texture.
  virtual std::shared_ptr<Asset> Inner() const { return nullptr; }
  // What it holds under a name: an atlas's sprite. Null when there is none.
  virtual std::shared_ptr<Asset> Part(const std::string& /*name*/) const { return nullptr; }
};

// The asset, or what serves for it, as that kind; null when nothing fits.
template <class T>
std::shared_ptr<T> AssetAs(std::shared_ptr<Asset> asset) {
  for (; asset; asset = asset->Inner())
    if (auto typed = std::dynamic_pointer_cast<T>(asset)) return typed;
  return nullptr;
}

}  // namespace engine
