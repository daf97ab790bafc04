// Pictures by their paths.
#pragma once

#include <memory>
#include <string>

#include "engine/graphics/texture.h"
#include "framework/singleton.h"

namespace QV {

class TextureService : public Singleton<TextureService> {
 public:
  // Null, logged, when there is none.
  std::shared_ptr<Texture> LoadTexture(const std::string& path);  // below "Texture"
  std::shared_ptr<Texture> LoadTextureFullPath(const std::string& path);
};

}  // namespace QV
