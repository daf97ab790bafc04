#include "engine/ui/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H

#include "engine/assets/assets.h"

namespace engine {
namespace {

constexpr int kPageSize = 1024;
constexpr std::size_t kMaxPages = 8;    // when these are full, all are dropped
constexpr float kBoldness = 1.0f / 26;  // of the font size

FT_Library Library() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

// Decoded in the main thread: FreeType is not thread-safe.
const assets::Decodes kFonts[] = {{".ttf", Font::Decode, assets::Thread::Main},
                                  {".otf", Font::Decode, assets::Thread::Main},
                                  {".ttc", Font::Decode, assets::Thread::Main}};

}  // namespace

struct Font::File {
  std::string bytes;
  FT_Face face = nullptr;
  ~File() { FT_Done_Face(face); }
  bool Open(FT_Long index) {
    FT_Done_Face(std::exchange(face, nullptr));
    return FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(bytes.data()),
                              static_cast<FT_Long>(bytes.size()), index, &face) == 0;
  }
  bool IsSimplifiedChinese() const { return std::string_view(face->family_name).ends_with(" SC"); }
};

std::shared_ptr<Font> Font::Decode(const std::string& path, std::string_view bytes) {
  auto file = std::make_unique<File>();
  file->bytes = bytes;
  if (!file->Open(0) || !FT_IS_SCALABLE(file->face)) {
    LogOnce("This font file cannot be used: " + path);
    return nullptr;
  }
  // The faces of a collection share their letters: takes the one with simplified Chinese forms.
  const FT_Long faces = file->face->num_faces;
  for (FT_Long i = 1; i < faces && !file->IsSimplifiedChinese(); ++i) file->Open(i);
  if (faces > 1 && !file->IsSimplifiedChinese()) file->Open(0);
  std::shared_ptr<Font> font(new Font(std::move(file)));
  font->path = path;
  return font;
}

namespace {
std::shared_ptr<Font> defaultFont;
}
const std::shared_ptr<Font>& Font::Default() { return defaultFont; }
void Font::SetDefault(std::shared_ptr<Font> font) { defaultFont = std::move(font); }

Font::Font(std::unique_ptr<File> file) : file_(std::move(file)) {}
Font::~Font() = default;

const std::string& Font::bytes() const { return file_->bytes; }
int Font::face() const { return static_cast<int>(file_->face->face_index); }

float Font::Advance(char32_t letter) {
  const auto [at, isNew] = advances_.try_emplace(letter);
  if (isNew) {
    FT_Fixed units = 0;
    FT_Get_Advance(file_->face, FT_Get_Char_Index(file_->face, letter), FT_LOAD_NO_SCALE, &units);
    at->second = static_cast<float>(units) / file_->face->units_per_EM;
  }
  return at->second;
}

const Font::Glyph& Font::GlyphOf(char32_t letter, int pixels, bool bold) {
  pixels = std::clamp(pixels, 1, kMaxSize);
  const std::uint64_t key = std::uint64_t{letter} << 32 | static_cast<unsigned>(pixels) << 1 | (bold ? 1 : 0);
  if (const auto found = glyphs_.find(key); found != glyphs_.end()) return found->second;
  Glyph glyph = Render(letter, pixels, bold);  // may clear glyphs_
  return glyphs_[key] = std::move(glyph);
}

Font::Glyph Font::Render(char32_t letter, int pixels, bool bold) {
  const FT_Face face = file_->face;
  FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(pixels));
  if (FT_Load_Char(face, letter, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {};
  if (bold) {
    const auto strength = static_cast<FT_Pos>(static_cast<float>(pixels) * 64 * kBoldness);
    FT_Outline_Embolden(&face->glyph->outline, strength);
    FT_Outline_Translate(&face->glyph->outline, -strength / 2, -strength / 2);
  }
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return {};

  const FT_Bitmap& bitmap = face->glyph->bitmap;
  const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
  if (width == 0 || height == 0 || width >= kPageSize || height >= kPageSize) return {};
  std::vector<std::uint8_t> picture;  // from the bottom up
  for (int y = height - 1; y >= 0; --y)
    picture.insert(picture.end(), bitmap.buffer + y * bitmap.pitch, bitmap.buffer + y * bitmap.pitch + width);

  MakeRoom(width, height);
  pages_.back()->SetAlphas(x_, y_, width, height, picture.data());
  const float unit = 1.0f / kPageSize;
  Glyph glyph{
      pages_.back(),
      {x_ * unit, y_ * unit, width * unit, height * unit},
      {static_cast<float>(face->glyph->bitmap_left), static_cast<float>(face->glyph->bitmap_top - height),
       static_cast<float>(width), static_cast<float>(height)}};
  x_ += width + 1;
  return glyph;
}

void Font::MakeRoom(int width, int height) {
  if (x_ + width > kPageSize) {
    x_ = 0;
    y_ += rowHeight_ + 1;
    rowHeight_ = 0;
  }
  rowHeight_ = std::max(rowHeight_, height);
  if (!pages_.empty() && y_ + rowHeight_ <= kPageSize) return;
  if (pages_.size() == kMaxPages) {  // draw lists of this frame keep the old pages
    pages_.clear();
    glyphs_.clear();
  }
  pages_.push_back(Texture::Mask(kPageSize, kPageSize));
  x_ = y_ = 0;
  rowHeight_ = height;
}

}  // namespace engine
