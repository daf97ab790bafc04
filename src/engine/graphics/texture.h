// Pictures in memory: textures, sprites cut from them, and atlases of named sprites.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "engine/types/asset.h"
#include "engine/types/dictionary.h"

namespace engine {

class Texture final : public Asset {
 public:
  bool smooth = true;   // linear filtering; else sharp pixels
  bool repeat = false;  // beyond 0..1 the picture repeats; false: its edge does

  // Rows from the bottom up, four bytes per pixel: red, green and blue premultiplied by alpha, then alpha.
  // Premultiplied neighbours blend without dark fringes.
  Texture(int width, int height, std::vector<std::uint32_t> pixels);
  // Creates a texture from the result of Pack, which is decompressed only when pixels are needed. Returns
  // null when the size is wrong; other damage is logged on decompression.
  static std::shared_ptr<Texture> Unpack(int width, int height, std::string packed);
  static std::string Pack(const std::vector<std::uint32_t>& pixels);
  // A white texture that stores only alpha, for letters: a quarter of the memory.
  static std::shared_ptr<Texture> Mask(int width, int height);
  // A picture that cameras draw into.
  static std::shared_ptr<Texture> Target(int width, int height);
  // A single white pixel: plain colour for whatever is drawn with it.
  static const std::shared_ptr<Texture>& White();

  int width() const { return width_; }
  int height() const { return height_; }
  Rect Area() const { return {0, 0, static_cast<float>(width_), static_cast<float>(height_)}; }  // pixels
  bool isTarget() const { return isTarget_; }
  bool isPacked() const { return !packed_.empty(); }

  // --- Main thread only
  const std::vector<std::uint32_t>& pixels() const;
  // Returns rows for an upload. A packed texture decompresses only these, fastest in order from the bottom
  // up. Valid until the next call for any texture.
  const std::uint32_t* Rows(int first, int count) const;
  std::vector<std::uint32_t> PixelsForFile() const;                    // colours not premultiplied by alpha
  const std::vector<std::uint8_t>& alphas() const { return alphas_; }  // of a mask
  std::size_t Bytes() const;                                           // of main memory
  Color Pixel(int x, int y) const;                                     // x and y are clamped to the picture
  // Changes are seen from the next frame drawn.
  void SetPixel(int x, int y, const Color& color);
  void SetPixels(int x, int y, int width, int height, const std::uint32_t* pixels);
  void SetAlphas(int x, int y, int width, int height, const std::uint8_t* alphas);  // of a mask

  // For the drawing device: its copy of the picture, and the rows that changed since the last upload.
  struct Device {
    std::shared_ptr<void> object;
    int firstChanged = 0, lastChanged = -1;  // empty while the device is up to date
  };
  Device& device() const { return device_; }
  // Called after a complete upload: frees the pixels when they can be restored.
  void ReleasePixels() const;

  // Converts a colour to a pixel, premultiplied by alpha.
  static std::uint32_t PixelOf(const Color& color);

 private:
  bool Holds(int x, int y, int width, int height) const;
  void Changed(int firstRow, int lastRow);
  int width_, height_;
  bool isTarget_ = false;
  mutable std::vector<std::uint32_t> pixels_;
  std::vector<std::uint8_t> alphas_;
  std::string packed_;  // compressed pixels, until the picture is changed
  struct Unpacking;
  mutable std::shared_ptr<Unpacking> unpacking_;  // state of Rows between two calls
  mutable Device device_;
};

// A part of a texture, with the pivot that is placed on the object's position.
class Sprite final : public Asset {
 public:
  std::shared_ptr<Texture> texture;
  Rect area;               // pixels, from the lower left corner
  Vec2 pivot{0.5f, 0.5f};  // 0..1 within the area
  float pixelsPerUnit = 100;
  // Borders that keep their size when the sprite is stretched.
  float left = 0, bottom = 0, right = 0, top = 0;
  RECORD(Sprite, area, pivot, pixelsPerUnit, left, bottom, right, top)

  Vec2 Size() const { return {area.width / pixelsPerUnit, area.height / pixelsPerUnit}; }
  Rect Uv() const;  // 0..1 within the texture
  static std::shared_ptr<Sprite> Of(std::shared_ptr<Texture> texture, float pixelsPerUnit = 100);
  std::shared_ptr<Asset> Inner() const override { return texture; }
};

class Atlas final : public Asset {
 public:
  Dictionary<std::string, std::shared_ptr<Sprite>> sprites;
  std::shared_ptr<Sprite> Find(const std::string& sprite) const;  // null when it has none of that name
  std::shared_ptr<Asset> Part(const std::string& sprite) const override { return Find(sprite); }
};

}  // namespace engine
