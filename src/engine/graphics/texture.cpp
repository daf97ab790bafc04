/*
 * Keeps a picture in one of several forms: full pixels, alpha bytes alone, or zstd-compressed
 * data; a target holds none of them. The form is told by which buffer is filled, and pixels()
 * builds the full pixels from either of the others when someone asks. Rows serves uploads in
 * slices, carrying a half-finished decompression from one call to the next. Whatever alters the
 * picture ends in Changed, which widens the range of rows the device still has to upload. After
 * the upload, ReleasePixels drops whatever can be rebuilt.
 */
#include "engine/graphics/texture.h"

#include <zstd.h>

#include <cassert>

#include "engine/core/log.h"

namespace engine {

constexpr int kMaxSize = 16'384;  // pixels to a side: a damaged file may claim anything

Texture::Texture(int width, int height, std::vector<std::uint32_t> pixels)
    : width_(width), height_(height), pixels_(std::move(pixels)) {
  assert(pixels_.size() == static_cast<std::size_t>(width) * height);
  Changed(0, height - 1);
}

std::shared_ptr<Texture> Texture::Mask(int width, int height) {
  // Starts from an empty 0 x 0 texture, because the constructor insists on a pixel for each place.
  // The alphas begin at 0, fully transparent.
  auto mask = std::make_shared<Texture>(0, 0, std::vector<std::uint32_t>{});
  mask->width_ = width;
  mask->height_ = height;
  mask->alphas_.resize(static_cast<std::size_t>(width) * height);
  mask->Changed(0, height - 1);
  return mask;
}

// Changed isn't called here, so the range of changed rows stays empty: there are no pixels to
// upload.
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

// --- Pixels

std::string Texture::Pack(const std::vector<std::uint32_t>& pixels) {
  constexpr int kCompressionLevel = 12;  // higher levels take much longer and save little
  constexpr int kWindowLog = 18;         // unpacking piece by piece keeps the last 256 kB
  // Reused: creating one takes longer than packing a picture.
  thread_local const std::unique_ptr<ZSTD_CCtx, decltype(&ZSTD_freeCCtx)> context(ZSTD_createCCtx(),
                                                                                  &ZSTD_freeCCtx);
  ZSTD_CCtx_setParameter(context.get(), ZSTD_c_compressionLevel, kCompressionLevel);
  ZSTD_CCtx_setParameter(context.get(), ZSTD_c_windowLog, kWindowLog);
  // The bound is the worst case for this input, so packing can't run out of room.
  std::string packed(ZSTD_compressBound(pixels.size() * 4), '\0');
  const std::size_t size =
      ZSTD_compress2(context.get(), packed.data(), packed.size(), pixels.data(), pixels.size() * 4);
  assert(!ZSTD_isError(size));
  packed.resize(size);
  // resize alone would keep the worst-case capacity, which Bytes counts.
  packed.shrink_to_fit();
  return packed;
}

std::shared_ptr<Texture> Texture::Unpack(int width, int height, std::string packed) {
  if (width < 1 || height < 1 || width > kMaxSize || height > kMaxSize) return nullptr;
  // Only the frame's header is read. When it has no valid size, zstd returns a huge number, which
  // fails this comparison too.
  if (ZSTD_getFrameContentSize(packed.data(), packed.size()) != 4ULL * width * height) return nullptr;
  // The frame must fill the string exactly: data cut short or followed by other bytes is refused.
  if (ZSTD_findFrameCompressedSize(packed.data(), packed.size()) != packed.size()) return nullptr;
  auto texture = std::make_shared<Texture>(0, 0, std::vector<std::uint32_t>{});
  texture->width_ = width;
  texture->height_ = height;
  texture->packed_ = std::move(packed);
  texture->Changed(0, height - 1);
  return texture;
}

// Unpacks the pixels once, from the bottom up.
struct Texture::Unpacking {
  using Context = std::unique_ptr<ZSTD_DCtx, decltype(&ZSTD_freeDCtx)>;
  // Contexts to be reused: creating one takes longer than unpacking a small picture.
  static std::vector<Context>& Idle() {
    static std::vector<Context> idle;
    return idle;
  }
  Context context{nullptr, &ZSTD_freeDCtx};
  ZSTD_inBuffer from;
  int nextRow = 0;

  // Only points into the packed string, which must therefore stay unchanged for as long as this
  // object is used.
  explicit Unpacking(const std::string& packed) : from{packed.data(), packed.size(), 0} {
    if (Idle().empty()) Idle().emplace_back(ZSTD_createDCtx(), &ZSTD_freeDCtx);
    context = std::move(Idle().back());
    Idle().pop_back();
    // The last user may have stopped in the middle of a frame.
    ZSTD_DCtx_reset(context.get(), ZSTD_reset_session_only);
  }
  // Returns false when the packed data is damaged.
  bool Next(std::vector<std::uint32_t>& rows, int count) {
    // Fills the whole of rows, which must have the size of count rows.
    nextRow += count;
    ZSTD_outBuffer to{rows.data(), rows.size() * 4, 0};
    while (to.pos < to.size) {
      // When neither position moves, the input has ended too early; without this test the loop
      // would never end.
      const std::size_t before = to.pos + from.pos;
      if (ZSTD_isError(ZSTD_decompressStream(context.get(), &to, &from)) || to.pos + from.pos == before)
        return false;
    }
    return true;
  }
};

const std::uint32_t* Texture::Rows(int first, int count) const {
  const auto width = static_cast<std::size_t>(width_);
  if (packed_.empty() || !pixels_.empty()) return pixels().data() + first * width;
  static std::vector<std::uint32_t> rows;
  // Decompression only runs forwards, so a request for an earlier row starts again from the
  // bottom.
  if (!unpacking_ || unpacking_->nextRow > first) unpacking_ = std::make_shared<Unpacking>(packed_);
  // With nextRow 64, first 100 and count 10, 46 rows are decompressed and the result points past
  // the 36 skipped ones.
  const int skipped = first - unpacking_->nextRow;
  // Zeros, so that rows missing from damaged data are transparent.
  rows.assign((skipped + count) * width, 0);
  const bool fine = unpacking_->Next(rows, skipped + count);
  if (!fine) LogError("The picture " + path + " is damaged.");
  // After the last row or an error there is nothing to continue; the context goes back for the
  // next picture.
  if (!fine || unpacking_->nextRow == height_) {
    Unpacking::Idle().push_back(std::move(unpacking_->context));
    unpacking_.reset();
  }
  return rows.data() + skipped * width;
}

const std::vector<std::uint32_t>& Texture::pixels() const {
  // A mask's alpha goes into all four bytes, which is premultiplied white: 0x80 becomes
  // 0x80808080.
  if (pixels_.empty())
    for (const std::uint8_t alpha : alphas_) pixels_.push_back(alpha * 0x01010101u);
  if (pixels_.empty() && !packed_.empty()) {
    // Damaged data leaves zeros here. The result is kept all the same, so the next call doesn't
    // try again.
    std::vector<std::uint32_t> all(static_cast<std::size_t>(width_) * height_);
    if (!Unpacking(packed_).Next(all, height_)) LogError("The picture " + path + " is damaged.");
    pixels_ = std::move(all);
  }
  return pixels_;
}

void Texture::ReleasePixels() const {
  // Swapping frees the memory, where clear would keep the capacity. Other pictures have no second
  // copy and keep their pixels.
  if (!packed_.empty() || !alphas_.empty()) std::vector<std::uint32_t>().swap(pixels_);
}

std::size_t Texture::Bytes() const {
  return pixels_.capacity() * 4 + alphas_.capacity() + packed_.capacity();
}

std::vector<std::uint32_t> Texture::PixelsForFile() const {
  std::vector<std::uint32_t> straight = pixels();
  for (std::uint32_t& pixel : straight) {
    const std::uint32_t alpha = pixel >> 24;
    // Nothing to divide by at 0, nothing to change at 255.
    if (alpha == 0 || alpha == 255) continue;
    const auto part = [&](int shift) {
      // Adding half of alpha rounds to the nearest: 64 at alpha 128 gives (16320 + 64) / 128 =
      // 128. The limit keeps a colour above its alpha from spilling into the next byte.
      return std::min(((pixel >> shift & 0xFF) * 255 + alpha / 2) / alpha, 255u) << shift;
    };
    pixel = part(0) | part(8) | part(16) | alpha << 24;
  }
  return straight;
}

std::uint32_t Texture::PixelOf(const Color& color) {
  const std::uint32_t straight = color.Packed(), alpha = straight >> 24;
  // The inverse of PixelsForFile, rounded as well: 200 at alpha 128 gives (25600 + 127) / 255 =
  // 100.
  const auto part = [&](int shift) { return ((straight >> shift & 0xFF) * alpha + 127) / 255 << shift; };
  return part(0) | part(8) | part(16) | alpha << 24;
}

Color Texture::Pixel(int x, int y) const {
  // A target has no pixels in main memory and reads as transparent. For others, this call has
  // filled pixels_ for the lines below.
  if (pixels().empty()) return {0, 0, 0, 0};
  x = std::clamp(x, 0, width_ - 1);
  y = std::clamp(y, 0, height_ - 1);
  // At least 1, so that a transparent pixel doesn't divide by zero.
  const std::uint32_t p = pixels_[static_cast<std::size_t>(y) * width_ + x], alpha = std::max(p >> 24, 1u);
  const auto part = [&](int shift) {
    return static_cast<float>(p >> shift & 0xFF) / static_cast<float>(alpha);
  };
  return {part(0), part(8), part(16), static_cast<float>(p >> 24) / 255};
}

void Texture::SetPixel(int x, int y, const Color& color) {
  const std::uint32_t pixel = PixelOf(color);
  SetPixels(x, y, 1, 1, &pixel);
}

void Texture::SetPixels(int x, int y, int width, int height, const std::uint32_t* pixels) {
  if (isTarget_ || !alphas_.empty() || !Holds(x, y, width, height)) return;
  this->pixels();  // unpacks the pixels that stay
  // Must go before packed_, into which it points. From here on pixels_ is the only copy, and
  // ReleasePixels leaves it alone.
  unpacking_.reset();
  packed_.clear();
  for (int row = 0; row < height; ++row)
    std::copy_n(pixels + static_cast<std::size_t>(row) * width, width,
                pixels_.begin() + static_cast<std::ptrdiff_t>(y + row) * width_ + x);
  Changed(y, y + height - 1);
}

void Texture::SetAlphas(int x, int y, int width, int height, const std::uint8_t* alphas) {
  if (alphas_.empty() || !Holds(x, y, width, height)) return;
  // These were made from the old alphas; pixels() makes them again when needed.
  pixels_.clear();
  for (int row = 0; row < height; ++row)
    std::copy_n(alphas + static_cast<std::size_t>(row) * width, width,
                alphas_.begin() + static_cast<std::ptrdiff_t>(y + row) * width_ + x);
  Changed(y, y + height - 1);
}

bool Texture::Holds(int x, int y, int width, int height) const {
  return x >= 0 && y >= 0 && width > 0 && height > 0 && x + width <= width_ && y + height <= height_;
}

void Texture::Changed(int firstRow, int lastRow) {
  // An empty range is replaced, not widened. Otherwise rows 10 to 20 and then 40 to 50 become 10
  // to 50, including the unchanged ones between.
  const bool clean = device_.lastChanged < device_.firstChanged;
  device_.firstChanged = clean ? firstRow : std::min(device_.firstChanged, firstRow);
  device_.lastChanged = clean ? lastRow : std::max(device_.lastChanged, lastRow);
}

Rect Sprite::Uv() const {
  // An area 64 pixels wide at x 32 of a 256 pixel texture gives x 0.125 and width 0.25.
  const Rect all = texture->Area();
  return {area.x / all.width, area.y / all.height, area.width / all.width, area.height / all.height};
}

std::shared_ptr<Sprite> Sprite::Of(std::shared_ptr<Texture> texture, float pixelsPerUnit) {
  auto sprite = std::make_shared<Sprite>();
  // Read before the next line moves the texture away.
  sprite->area = texture->Area();
  sprite->texture = std::move(texture);
  sprite->pixelsPerUnit = pixelsPerUnit;
  return sprite;
}

std::shared_ptr<Sprite> Atlas::Find(const std::string& sprite) const {
  const auto* found = sprites.find(sprite);
  return found ? *found : nullptr;
}

}  // namespace engine
