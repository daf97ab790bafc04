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

// The asset as a T, or the first of its Inner assets that is one; null when none is. An inner asset keeps the whole one
// in use, so that the next one who loads it shares it.
template <class T>
std::shared_ptr<T> AssetAs(const std::shared_ptr<Asset>& asset) {
  for (auto inner = asset; inner; inner = inner->Inner())
    if (auto* typed = dynamic_cast<T*>(inner.get())) return {asset, typed};
  return nullptr;
}

}  // namespace engine
