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
  bool repeat = false;  // beyond 0..1 the picture repeats; else its edge does

  // Rows from the bottom up; four bytes a pixel as the card takes them: red, green, blue, each multiplied by
  // alpha, and alpha. So neighbours blend without dark fringes.
  Texture(int width, int height, std::vector<std::uint32_t> pixels);
  // From what Pack made of such pixels. It is kept, and the pixels are made only for who asks. Null when it is cut
  // short; other damage shows, and is logged, when they are made.
  static std::shared_ptr<Texture> Unpack(int width, int height, std::string packed);
  static std::string Pack(const std::vector<std::uint32_t>& pixels);
  // White, with nothing but alpha: letters. A quarter of the size.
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

  // --- For the main thread
  const std::vector<std::uint32_t>& pixels() const;
  // Some rows for the card. Of a packed picture only these are unpacked, quickest from the bottom up; they are good
  // until the next call for any picture.
  const std::uint32_t* Rows(int first, int count) const;
  std::vector<std::uint32_t> PixelsForFile() const;                    // colours not multiplied by alpha
  const std::vector<std::uint8_t>& alphas() const { return alphas_; }  // of a mask
  std::size_t Bytes() const;                                           // of memory, beside the card's
  Color Pixel(int x, int y) const;                                     // the nearest one inside
  // Changes are seen from the next frame drawn.
  void SetPixel(int x, int y, const Color& color);
  void SetPixels(int x, int y, int width, int height, const std::uint32_t* pixels);
  void SetAlphas(int x, int y, int width, int height, const std::uint8_t* alphas);  // of a mask

  // For the device that draws: what it made of the picture, and which rows changed since.
  struct Device {
    std::shared_ptr<void> object;
    int firstChanged = 0, lastChanged = -1;  // empty while the device is up to date
  };
  Device& device() const { return device_; }
  // The card has them all: those that can be unpacked again go.
  void ReleasePixels() const;

  // One pixel of a colour, and of a pixel its colour.
  static std::uint32_t PixelOf(const Color& color);

 private:
  bool Holds(int x, int y, int width, int height) const;
  void Changed(int firstRow, int lastRow);
  int width_, height_;
  bool isTarget_ = false;
  mutable std::vector<std::uint32_t> pixels_;
  std::vector<std::uint8_t> alphas_;
  std::string packed_;  // until somebody changes the picture
  struct Unpacking;
  mutable std::shared_ptr<Unpacking> unpacking_;  // while the card has some of its rows
  mutable Device device_;
};

// A part of a texture, with the point that stands on the object's position.
class Sprite final : public Asset {
 public:
  std::shared_ptr<Texture> texture;
  Rect area;               // pixels, from the lower left corner
  Vec2 pivot{0.5f, 0.5f};  // 0..1 within the area
  float pixelsPerUnit = 100;
  float left = 0, bottom = 0, right = 0,
        top = 0;  // borders that keep their size when the sprite is stretched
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
