// Loads textures by path.
#pragma once

#include <memory>
#include <string>

#include "engine/graphics/texture.h"
#include "framework/singleton.h"

namespace QV {

class TextureService : public Singleton<TextureService> {
 public:
  // These return null, logged, when there is no such texture.
  std::shared_ptr<Texture> LoadTexture(const std::string& path);  // below "Texture"
  std::shared_ptr<Texture> LoadTextureFullPath(const std::string& path);
};

}  // namespace QV
