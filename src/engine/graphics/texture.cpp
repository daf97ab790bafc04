#include "engine/graphics/texture.h"

#include <cassert>

namespace engine {

Texture::Texture(int width, int height, std::vector<std::uint32_t> pixels)
    : width_(width), height_(height), pixels_(std::move(pixels)) {
  assert(pixels_.size() == static_cast<std::size_t>(width) * height);
  Changed(0, height - 1);
}

std::shared_ptr<Texture> Texture::Target(int width, int height) {
  auto target = std::make_shared<Texture>(0, 0, std::vector<std::uint32_t>{});
  target->width_ = width;
  target->height_ = height;
  target->isTarget_ = true;
  return target;
}

const std::shared_ptr<Texture>& Texture::White() {
  static const auto white = std::make_shared<Texture>(1, 1, std::vector<std::uint32_t>{0xFFFFFFFF});
  return white;
}

Color Texture::Pixel(int x, int y) const {
  if (pixels_.empty()) return {0, 0, 0, 0};
  x = std::clamp(x, 0, width_ - 1);
  y = std::clamp(y, 0, height_ - 1);
  const std::uint32_t p = pixels_[static_cast<std::size_t>(y) * width_ + x];
  const auto part = [p](int shift) { return static_cast<float>(p >> shift & 0xFF) / 255; };
  return {part(0), part(8), part(16), part(24)};
}

void Texture::SetPixel(int x, int y, const Color& color) {
  const std::uint32_t packed = color.Packed();
  SetPixels(x, y, 1, 1, &packed);
}

void Texture::SetPixels(int x, int y, int width, int height, const std::uint32_t* pixels) {
  if (isTarget_ || x < 0 || y < 0 || width < 1 || height < 1 || x + width > width_ || y + height > height_)
    return;
  for (int row = 0; row < height; ++row)
    std::copy_n(pixels + static_cast<std::size_t>(row) * width, width,
                pixels_.begin() + static_cast<std::ptrdiff_t>(y + row) * width_ + x);
  Changed(y, y + height - 1);
}

void Texture::Changed(int firstRow, int lastRow) {
  const bool clean = device_.lastChanged < device_.firstChanged;
  device_.firstChanged = clean ? firstRow : std::min(device_.firstChanged, firstRow);
  device_.lastChanged = clean ? lastRow : std::max(device_.lastChanged, lastRow);
}

Rect Sprite::Uv() const {
  const auto w = static_cast<float>(texture->width()), h = static_cast<float>(texture->height());
  return {area.x / w, area.y / h, area.width / w, area.height / h};
}

std::shared_ptr<Sprite> Sprite::Of(std::shared_ptr<Texture> texture, float pixelsPerUnit) {
  auto sprite = std::make_shared<Sprite>();
  sprite->area = {0, 0, static_cast<float>(texture->width()), static_cast<float>(texture->height())};
  sprite->texture = std::move(texture);
  sprite->pixelsPerUnit = pixelsPerUnit;
  return sprite;
}

std::shared_ptr<Sprite> Atlas::Find(const std::string& sprite) const {
  const auto* found = sprites.find(sprite);
  return found ? *found : nullptr;
}

}  // namespace engine
