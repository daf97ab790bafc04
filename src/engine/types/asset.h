// Base of everything that is loaded from the game's data: textures, sounds, templates, texts.
#pragma once

#include <memory>
#include <string>

namespace engine {

class Asset {
 public:
  virtual ~Asset() = default;
  std::string path;  // normalised; empty for assets made by code
  std::string name;  // last part of the path, without extension

  // The asset to use where another kind is wanted, such as a sprite's texture; null when there is none.
  virtual std::shared_ptr<Asset> Inner() const { return nullptr; }
  // A named part of the asset, such as a sprite of an atlas; null when there is none.
  virtual std::shared_ptr<Asset> Part(const std::string& /*name*/) const { return nullptr; }
};

// The asset as a T, or the first of its Inner assets that is one; null when none is.
template <class T>
std::shared_ptr<T> AssetAs(std::shared_ptr<Asset> asset) {
  for (; asset; asset = asset->Inner())
    if (auto typed = std::dynamic_pointer_cast<T>(asset)) return typed;
  return nullptr;
}

}  // namespace engine
