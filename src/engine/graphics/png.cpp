#include <png.h>

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/texture.h"

namespace engine {

constexpr png_uint_32 kLargest = 16'384;  // pixels to a side

// The file's rows run from the top down: libpng turns them when their distance is negative.

std::string EncodePng(const Texture& texture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(texture.width());
  image.height = static_cast<png_uint_32>(texture.height());
  image.format = PNG_FORMAT_RGBA;
  if (texture.pixels().empty()) return {};
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string bytes(size, '\0');
  if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, texture.pixels().data(),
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

std::shared_ptr<Texture> DecodePng(std::string_view bytes) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return nullptr;
  image.format = PNG_FORMAT_RGBA;
  if (image.width > kLargest || image.height > kLargest) {  // a damaged file may claim anything
    png_image_free(&image);
    return nullptr;
  }
  std::vector<std::uint32_t> pixels(static_cast<std::size_t>(image.width) * image.height);
  const auto width = static_cast<int>(image.width), height = static_cast<int>(image.height);
  if (!png_image_finish_read(&image, nullptr, pixels.data(), -width * 4, nullptr)) return nullptr;
  return std::make_shared<Texture>(width, height, std::move(pixels));
}

}  // namespace engine
