#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>  // after the one above
#include <deque>
#include <mutex>
#include <thread>

#include "engine/core/world.h"
#include "engine/graphics/device_parts.h"
#include "engine/graphics/texture_quality.h"

namespace engine::device {
namespace {

GLfloat mostAnisotropic = 1;  // 1: not supported
std::thread::id drawingThread;

// The card's copy of a texture.
struct Picture {
  GLuint texture = 0, frame = 0;  // frame: the framebuffer of a target
  GLuint depth = 0;               // depth buffer of a target that solid shaders have drawn into
  int madeBy = context;
  bool smooth = false, repeat = false, anisotropic = false;
  bool half = false;          // stored at half the width and height
  bool isLarge = false;       // such as a wall or sky, needed only in one room or screen: forgotten sooner
  std::uint64_t lastUse = 0;  // the frame's number
  std::shared_ptr<const Texture> blocks;  // the ETC2 blocks it is made from; see InBlocks
  ~Picture() {
    if (!texture) return;
    // A loading thread may drop a texture that another one has loaded meanwhile, but only the drawing thread
    // can delete it from the card.
    if (std::this_thread::get_id() == drawingThread)
      Delete(texture, frame, depth, madeBy);
    else
      RunOnMainThread([texture = texture, frame = frame, depth = depth, by = madeBy] {
        Delete(texture, frame, depth, by);
      });
  }

 private:
  static void Delete(GLuint texture, GLuint frame, GLuint depth, int madeBy) {
    if (madeBy != context) return;
    glDeleteRenderbuffers(1, &depth);
    glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &texture);
  }
};

struct {
  GLenum format = GL_RGBA;
  std::vector<std::weak_ptr<Picture>> all;  // except targets
  std::size_t looked = 0;                   // ForgetUnusedPicture looks at one of them each frame
} pictures;

struct {
  std::mutex mutex;
  std::deque<std::weak_ptr<const Texture>> pictures;
} expected;

void SetSampling(Picture& picture, bool smooth, bool repeat) {
  picture.smooth = smooth;
  picture.repeat = repeat;
  const GLint filter = smooth ? GL_LINEAR : GL_NEAREST, edge = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
  if (picture.anisotropic != TextureQuality::anisotropic && mostAnisotropic > 1) {
    glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT,
                    TextureQuality::anisotropic ? mostAnisotropic : 1);
  }
  picture.anisotropic = TextureQuality::anisotropic;
}

std::uint32_t Average(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
  std::uint32_t average = 0;
  for (const int shift : {0, 8, 16, 24}) {
    const auto part = [shift](std::uint32_t pixel) { return pixel >> shift & 0xFF; };
    average |= (part(a) + part(b) + part(c) + part(d) + 2) / 4 << shift;
  }
  return average;
}

// Appends the rows at half their width and height. An odd last row or column is left out.
void Halve(const std::uint32_t* rows, int width, int count, std::vector<std::uint32_t>& halved) {
  for (int y = 0; y + 1 < count; y += 2, rows += 2 * width)
    for (int x = 0; x + 1 < width; x += 2)
      halved.push_back(Average(rows[x], rows[x + 1], rows[width + x], rows[width + x + 1]));
}

constexpr int kBlock = 4;  // pixels to a side
int Blocks(int pixels) { return (pixels + kBlock - 1) / kBlock; }

GLenum FormOf(const Texture& blocks, int width) {
  return blocks.width() == 4 * Blocks(width) ? GL_COMPRESSED_RGBA8_ETC2_EAC : GL_COMPRESSED_RGB8_ETC2;
}

void UploadBlocks(const Texture& texture, int first, int count, const Texture& blocks) {
  const int rows = Blocks(count);
  glCompressedTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, texture.width(), count,
                            FormOf(blocks, texture.width()), rows * blocks.width() * 4,
                            blocks.Rows(first / kBlock, rows));
}

void UploadRows(const Texture& texture, int first, int count, bool half) {
  if (const auto& alphas = texture.alphas(); !alphas.empty())
    return glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, texture.width(), count, GL_RED, GL_UNSIGNED_BYTE,
                           alphas.data() + static_cast<std::size_t>(first) * texture.width());
  static std::vector<std::uint32_t> changed;
  changed.clear();
  int width = texture.width(), height = count;
  const std::uint32_t* rows = texture.Rows(first, count);
  if (half) {
    Halve(rows, width, count, changed);
    width /= 2, height /= 2, first /= 2;
  }
  if (pictures.format != GL_RGBA) {
    if (!half) changed.assign(rows, rows + static_cast<std::size_t>(width) * height);
    for (std::uint32_t& p : changed) p = (p & 0xFF00FF00) | (p >> 16 & 0xFF) | (p & 0xFF) << 16;
  }
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, width, height, pictures.format, GL_UNSIGNED_BYTE,
                  changed.empty() ? rows : changed.data());
}

// Uploads up to `most` of the changed rows, from the bottom up. Returns how many are left.
int Upload(const Texture& texture, int most) {
  constexpr int kPiece = 1 << 16;  // pixels: few enough to stay in the processor's cache between the steps
  Texture::Device& device = texture.device();
  const auto* picture = static_cast<const Picture*>(device.object.get());
  const Texture* blocks = picture->blocks.get();
  const bool half = picture->half;
  if (half || blocks) {  // only whole pairs of rows, or whole blocks
    const int others = blocks ? kBlock - 1 : 1;
    device.firstChanged &= ~others;
    device.lastChanged = std::min(device.lastChanged | others, texture.height() - 1);
    most = (most + others) & ~others;
  }
  const int end = std::min(device.lastChanged + 1, device.firstChanged + most);
  for (const int part = std::max(kPiece / texture.width() & -kBlock, kBlock); device.firstChanged < end;) {
    const int count = std::min(part, end - device.firstChanged);
    if (blocks)
      UploadBlocks(texture, device.firstChanged, count, *blocks);
    else
      UploadRows(texture, device.firstChanged, count, half);
    device.firstChanged += count;
  }
  if (const int left = device.lastChanged - device.firstChanged + 1; left > 0) return left;
  device.firstChanged = 0;
  device.lastChanged = -1;
  texture.ReleasePixels();
  return 0;
}

// Binds a texture, which it creates on the card when necessary. Does not upload changed rows.
Picture& BindWithoutUpload(const Texture& texture) {
  constexpr int kLargeSize = 1400;  // pixels to a side: more than any atlas has
  Texture::Device& device = texture.device();
  auto* picture = static_cast<Picture*>(device.object.get());
  if (!picture || picture->madeBy != context || !picture->texture) {
    const auto made = std::make_shared<Picture>();
    if (picture) made->blocks = picture->blocks;
    device.object = made;
    picture = made.get();
    if (!texture.isTarget() || made->blocks) pictures.all.push_back(made);
    glGenTextures(1, &picture->texture);
    glBindTexture(GL_TEXTURE_2D, picture->texture);
    // Before the memory for the picture: drivers would also reserve some for smaller copies.
    SetSampling(*picture, texture.smooth, texture.repeat);
    // Only pictures that nothing is drawn into are halved. Sprites use texture coordinates of 0..1, which fit
    // either size.
    picture->half =
        TextureQuality::halfSize && texture.isPacked() && texture.width() > 1 && texture.height() > 1;
    picture->isLarge = std::max(texture.width(), texture.height()) > kLargeSize;
    const int part = picture->half ? 2 : 1, width = texture.width() / part, height = texture.height() / part;
    if (const Texture* blocks = picture->blocks.get()) {
      glTexStorage2D(GL_TEXTURE_2D, 1, FormOf(*blocks, width), width, height);
    } else if (texture.alphas().empty()) {
      glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(pictures.format), width, height, 0, pictures.format,
                   GL_UNSIGNED_BYTE, nullptr);
    } else {
      glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE, nullptr);
      for (const GLenum part : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
        glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
    }
    device.firstChanged = 0;
    device.lastChanged = texture.height() - 1;
  } else {
    glBindTexture(GL_TEXTURE_2D, picture->texture);
    if (picture->smooth != texture.smooth || picture->repeat != texture.repeat ||
        picture->anisotropic != TextureQuality::anisotropic)
      SetSampling(*picture, texture.smooth, texture.repeat);
  }
  picture->lastUse = World::Get().FrameCount();
  return *picture;
}

// Binds a texture after uploading its changed rows.
Picture& Uploaded(const Texture& texture) {
  Picture& picture = BindWithoutUpload(texture);
  if ((!texture.isTarget() || picture.blocks) && texture.device().lastChanged >= 0)
    Upload(texture, texture.height());
  return picture;
}

}  // namespace

void StartPictures() {
  drawingThread = std::this_thread::get_id();
  // Mesa's software driver fills large areas faster when blue comes first.
  const std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  if (renderer.find("llvmpipe") != renderer.npos) pictures.format = GL_BGRA_EXT;
  const std::string_view extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
  if (extensions.find("GL_EXT_texture_filter_anisotropic") != extensions.npos)
    glGetFloatv(GL_MAX_TEXTURE_MAX_ANISOTROPY_EXT, &mostAnisotropic);
  // Some windows would take colours for amounts of light, and show them too bright.
  if (extensions.find("GL_EXT_sRGB_write_control") != extensions.npos) glDisable(GL_FRAMEBUFFER_SRGB_EXT);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);  // masks have rows of any length
}

void StopPictures() { pictures = {}; }

void Bind(const Texture& texture) { Uploaded(texture); }

void BindFrame(GLenum use, const Texture& target) {
  Picture& picture = Uploaded(target);
  if (!picture.frame) {
    glGenFramebuffers(1, &picture.frame);
    glBindFramebuffer(use, picture.frame);
    glFramebufferTexture2D(use, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.texture, 0);
  }
  glBindFramebuffer(use, picture.frame);
}

void BeginDepth(const Texture& target) {
  Picture& picture = Uploaded(target);
  if (!picture.depth) {
    glGenRenderbuffers(1, &picture.depth);
    glBindRenderbuffer(GL_RENDERBUFFER, picture.depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, target.width(), target.height());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, picture.depth);
  }
  glEnable(GL_SCISSOR_TEST);
  glClear(GL_DEPTH_BUFFER_BIT);
  glDisable(GL_SCISSOR_TEST);
}

std::shared_ptr<Texture> InBlocks(int width, int height, std::shared_ptr<const Texture> blocks) {
  if (!blocks || blocks->height() != Blocks(height) || blocks->width() % Blocks(width) != 0) return nullptr;
  const auto made = std::make_shared<Picture>();
  made->blocks = std::move(blocks);
  auto picture = Texture::Target(width, height);  // its pixels are only on the card
  picture->device().object = made;
  return picture;
}

void ExpectPicture(std::weak_ptr<const Texture> texture) {
  const std::lock_guard lock(expected.mutex);
  std::erase_if(expected.pictures, [](const auto& picture) { return picture.expired(); });
  expected.pictures.push_back(std::move(texture));
}

bool UploadExpected() {
  constexpr int kMaxPixels = 1 << 19;  // two megabytes: about a millisecond for a phone
  const std::lock_guard lock(expected.mutex);
  if (expected.pictures.empty()) return false;
  for (int left = kMaxPixels; left > 0 && !expected.pictures.empty();) {
    const auto picture = expected.pictures.front().lock();
    if (picture) {
      BindWithoutUpload(*picture);
      const int rows = std::max(left / picture->width(), 1);
      left -= rows * picture->width();
      if (Upload(*picture, rows) > 0) return true;
    }
    expected.pictures.pop_front();
  }
  return true;
}

void ForgetUnusedPicture() {
  constexpr std::uint64_t kKeptFrames = 120 * 60, kLargeKeptFrames = 5 * 60;  // frames
  if (pictures.all.empty()) return;
  std::weak_ptr<Picture>& place = pictures.all[pictures.looked++ % pictures.all.size()];
  if (const auto picture = place.lock()) {
    const std::uint64_t kept = picture->isLarge ? kLargeKeptFrames : kKeptFrames;
    if (picture->lastUse + kept > World::Get().FrameCount()) return;
    glDeleteTextures(1, &picture->texture);
    picture->texture = 0;
  }
  place = pictures.all.back();
  pictures.all.pop_back();
}

}  // namespace engine::device
