// A font. Each letter is drawn from its outline once for every size in pixels, into texture pages that all
// texts share, so that text is sharp at any window size.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/graphics/texture.h"

namespace engine {

class Font final : public Asset {
 public:
  // Reads a font file (OpenType, TrueType or a collection). Returns null and logs when it is invalid.
  static std::shared_ptr<Font> Decode(const std::string& path, std::string_view bytes);
  // For labels that name no font.
  static const std::shared_ptr<Font>& Default();
  static void SetDefault(std::shared_ptr<Font> font);
  ~Font() override;

  const std::string& bytes() const;  // of the file
  int face() const;                  // index in a collection

  // The advance width of a letter, for a font size of 1.
  float Advance(char32_t letter);

  struct Glyph {
    std::shared_ptr<Texture> page;  // null for invisible letters
    Rect uv;
    Rect box;  // pixels, relative to the pen on the base line
  };
  static constexpr int kMaxSize = 256;  // pixels
  const Glyph& GlyphOf(char32_t letter, int pixels, bool bold);

 private:
  struct File;
  explicit Font(std::unique_ptr<File> file);
  Glyph Render(char32_t letter, int pixels, bool bold);
  // Moves x_ and y_ to free space for a picture of that size, on the last page or a new one.
  void MakeRoom(int width, int height);

  std::unique_ptr<File> file_;
  std::unordered_map<char32_t, float> advances_;
  std::unordered_map<std::uint64_t, Glyph> glyphs_;
  std::vector<std::shared_ptr<Texture>> pages_;
  int x_ = 0, y_ = 0, rowHeight_ = 0;  // where the next picture goes on the last page
};

}  // namespace engine
