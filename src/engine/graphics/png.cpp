#include <png.h>

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/texture.h"

namespace engine {

// The rows of a PNG run from the top down; with a negative row length libpng reverses them.

std::string EncodePng(const Texture& texture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(texture.width());
  image.height = static_cast<png_uint_32>(texture.height());
  image.format = PNG_FORMAT_RGBA;
  if (texture.pixels().empty()) return {};
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string bytes(size, '\0');
  if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, texture.PixelsForFile().data(),
                                 -texture.width() * 4, nullptr))
    size = 0;
  bytes.resize(size);
  return bytes;
}

bool WritePng(const Texture& texture, const std::string& file) {
  const std::string bytes = EncodePng(texture);
  if (!bytes.empty() && WriteFile(file, bytes)) return true;
  LogError("The picture " + file + " cannot be written.");
  return false;
}

}  // namespace engine
