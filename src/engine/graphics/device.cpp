#include "engine/graphics/device.h"

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>  // after the one above
#include <array>
#include <bit>
#include <cstddef>
#include <cstring>
#include <deque>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/shader.h"
#include "engine/graphics/texture_quality.h"

namespace engine::device {
namespace {

int context = 0;              // number of the current OpenGL context, or 0
int lastContext = 0;          // number of the newest context; objects of earlier ones are invalid in it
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

struct Program {
  struct Parameter {
    std::string name;
    GLint place;
    GLenum type;
    Color standard;
  };
  GLuint id = 0;
  bool solid = false;
  std::uint64_t lastUse = 0;  // the frame's number
  GLint projection = -1, pixel = -1, time = -1, clipArea = -1, clipSoftness = -1;
  std::vector<Parameter> parameters;
};

// A compiled program in the driver's own format. It takes a hundredth of the memory of a program and is
// quickly turned into one.
struct Compiled {
  GLenum form = 0;
  std::vector<char> bytes;
};

// The buffers of one call of Draw.
struct Corners {
  GLuint layout = 0, vertices = 0, indices = 0;
  std::size_t verticesRoom = 0, indicesRoom = 0;  // bytes
};

struct {
  // For this frame, and for the last two, which the card may still be drawing.
  std::array<std::vector<Corners>, 3> corners;
  std::size_t cornersUsed = 0;
  std::uint64_t frame = 0;
  GLenum format = GL_RGBA;  // pixel format of pictures
  std::unordered_map<std::string, Program> programs;
  std::unordered_map<std::string, Compiled> compiled;  // programs that are not in use
  std::size_t madeOf = 0;                              // number of shaders whose programs have all been made
  std::vector<std::weak_ptr<Picture>> pictures;        // all except targets
  std::size_t looked = 0;                              // ForgetUnusedPicture looks at one of them each frame
} card;

const Texture* drawnInto = nullptr;  // until the next call of DrawInto

struct {
  std::mutex mutex;
  std::deque<std::weak_ptr<const Texture>> pictures;
} expected;

// --- Pictures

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
  if (card.format != GL_RGBA) {
    if (!half) changed.assign(rows, rows + static_cast<std::size_t>(width) * height);
    for (std::uint32_t& p : changed) p = (p & 0xFF00FF00) | (p >> 16 & 0xFF) | (p & 0xFF) << 16;
  }
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, width, height, card.format, GL_UNSIGNED_BYTE,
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
    if (!texture.isTarget() || made->blocks) card.pictures.push_back(made);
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
      glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(card.format), width, height, 0, card.format,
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
Picture& Bind(const Texture& texture) {
  Picture& picture = BindWithoutUpload(texture);
  if ((!texture.isTarget() || picture.blocks) && texture.device().lastChanged >= 0)
    Upload(texture, texture.height());
  return picture;
}

void BindFrame(GLenum use, const Texture& target) {
  Picture& picture = Bind(target);
  if (!picture.frame) {
    glGenFramebuffers(1, &picture.frame);
    glBindFramebuffer(use, picture.frame);
    glFramebufferTexture2D(use, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.texture, 0);
  }
  glBindFramebuffer(use, picture.frame);
}

// --- Programs

GLuint Compile(GLenum kind, const std::string& code, const std::string& name) {
  const GLuint shader = glCreateShader(kind);
  const char* text = code.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint fine = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
  if (!fine) {
    char message[1000] = "";
    glGetShaderInfoLog(shader, sizeof(message), nullptr, message);
    LogError("The shader " + name + " has an error: " + message);
  }
  return shader;
}

Color DefaultOf(const Shader& shader, const std::string& parameter) {
  for (const auto& [name, value] : shader.defaults)
    if (name == parameter) return value;
  return {0, 0, 0, 0};
}

GLuint Link(const Shader& shader, int step, bool clipped) {
  const std::string head = std::string("#version 300 es\n") + (clipped ? "#define CLIP\n" : "");
  const GLuint vertex = Compile(GL_VERTEX_SHADER, head + kVertexCode, shader.name);
  const GLuint pixel =
      Compile(GL_FRAGMENT_SHADER, head + kPixelCode + shader.steps[step].code + kPixelMain, shader.name);
  const GLuint program = glCreateProgram();
  glProgramParameteri(program, GL_PROGRAM_BINARY_RETRIEVABLE_HINT, GL_TRUE);
  for (const GLuint part : {vertex, pixel}) glAttachShader(program, part);
  glLinkProgram(program);
  for (const GLuint part : {vertex, pixel}) {
    glDetachShader(program, part);  // else the driver keeps its source text
    glDeleteShader(part);
  }
  return program;
}

// Empty when the driver does not support it.
Compiled CompiledOf(GLuint program) {
  Compiled compiled;
  GLint size = 0;
  glGetProgramiv(program, GL_PROGRAM_BINARY_LENGTH, &size);
  compiled.bytes.resize(size);
  if (size > 0) glGetProgramBinary(program, size, nullptr, &compiled.form, compiled.bytes.data());
  return compiled;
}

// Returns 0 when the driver rejects it.
GLuint ProgramFrom(const Compiled& compiled) {
  if (compiled.bytes.empty()) return 0;
  const GLuint program = glCreateProgram();
  glProgramBinary(program, compiled.form, compiled.bytes.data(), static_cast<GLsizei>(compiled.bytes.size()));
  GLint fine = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &fine);
  if (fine) return program;
  glDeleteProgram(program);
  return 0;
}

Program WithParameters(GLuint id, const Shader& shader) {
  Program program;
  program.id = id;
  program.solid = shader.solid;
  glUseProgram(program.id);

  const auto find = [&](const char* name) { return glGetUniformLocation(program.id, name); };
  program.projection = find("projection");
  program.pixel = find("pixel");
  program.time = find("time");
  program.clipArea = find("clipArea");
  program.clipSoftness = find("clipSoftness");
  glUniform1i(find("original"), 1);
  const auto ours = {program.projection,   program.pixel,   program.time,    program.clipArea,
                     program.clipSoftness, find("picture"), find("original")};
  GLint count = 0;
  glGetProgramiv(program.id, GL_ACTIVE_UNIFORMS, &count);
  for (GLint i = 0; i < count; ++i) {
    char name[100];
    GLint size;
    GLenum type;
    glGetActiveUniform(program.id, i, sizeof(name), nullptr, &size, &type, name);
    const GLint place = find(name);
    if (std::find(ours.begin(), ours.end(), place) == ours.end())
      program.parameters.push_back({name, place, type, DefaultOf(shader, name)});
  }
  return program;
}

std::string KeyOf(const std::string& shader, int step, bool clipped) {
  return shader + char('0' + step) + (clipped ? 'c' : ' ');
}

Program& ProgramFor(const std::string& name, int step, bool clipped) {
  const std::string key = KeyOf(name, step, clipped);
  const auto [found, isNew] = card.programs.try_emplace(key);
  if (isNew) {
    const Shader* shader = FindShader(name);
    if (!shader) LogError("There is no shader named " + name + ".");
    if (!shader) shader = FindShader("sprite");
    GLuint id = ProgramFrom(card.compiled[key]);
    if (!id) id = Link(*shader, step, clipped);
    card.compiled.erase(key);
    found->second = WithParameters(id, *shader);
  }
  return found->second;
}

// Once a second, replaces a program that was not used for a minute by its compiled form.
void ForgetProgram() {
  constexpr std::uint64_t kSecond = 60, kKeptFrames = 60 * kSecond;  // frames
  const std::uint64_t now = World::Get().FrameCount();
  if (now % kSecond != 0) return;
  const auto old = std::ranges::find_if(
      card.programs, [now](const auto& entry) { return entry.second.lastUse + kKeptFrames < now; });
  if (old == card.programs.end()) return;
  Compiled compiled = CompiledOf(old->second.id);
  if (compiled.bytes.empty()) return;
  card.compiled[old->first] = std::move(compiled);
  glDeleteProgram(old->second.id);
  card.programs.erase(old);
}

void SetParameters(const Program& program, const Material& material) {
  int unit = 1;  // 0 is the picture, 1 the original
  for (const auto& [name, place, type, standard] : program.parameters) {
    if (type == GL_SAMPLER_2D) {
      const auto texture = material.textures().find(name);
      glActiveTexture(GL_TEXTURE0 + ++unit);
      Bind(texture != material.textures().end() && texture->second ? *texture->second : *Texture::White());
      glUniform1i(place, unit);
      glActiveTexture(GL_TEXTURE0);
      continue;
    }
    const auto number = material.numbers().find(name);
    const Color& c = number != material.numbers().end() ? number->second : standard;
    switch (type) {
      case GL_FLOAT:
        glUniform1f(place, c.r);
        break;
      case GL_FLOAT_VEC2:
        glUniform2f(place, c.r, c.g);
        break;
      case GL_FLOAT_VEC3:
        glUniform3f(place, c.r, c.g, c.b);
        break;
      default:
        glUniform4f(place, c.r, c.g, c.b, c.a);
    }
  }
}

// For premultiplied colours. Add and Multiply leave the alpha of the target as it is.
void SetBlend(Material::Blend blend) {
  if (blend == Material::Blend::None) return glDisable(GL_BLEND);
  glEnable(GL_BLEND);
  switch (blend) {
    case Material::Blend::Add:
      return glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
    case Material::Blend::Multiply:
      return glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
    default:
      glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  }
}

const Program& Use(const Material& material, bool clipped, const Mat4& projection, const Manner& manner) {
  Program& program = ProgramFor(material.shader, manner.step, clipped);
  program.lastUse = World::Get().FrameCount();
  glUseProgram(program.id);
  glUniformMatrix4fv(program.projection, 1, GL_FALSE, projection.m);
  glUniform1f(program.time, static_cast<float>(World::Get().GameTime()));
  if (manner.original) {
    glActiveTexture(GL_TEXTURE1);
    Bind(*manner.original);
    glActiveTexture(GL_TEXTURE0);
  }
  SetParameters(program, material);
  SetBlend(manner.original ? Material::Blend::None : material.blend);
  return program;
}

void SetTexture(const Program& program, const Texture& texture) {
  Bind(texture);
  if (program.pixel >= 0)
    glUniform2f(program.pixel, 1.0f / static_cast<float>(texture.width()),
                1.0f / static_cast<float>(texture.height()));
}

void SetClip(const Program& program, const DrawClip& clip) {
  constexpr float kMin = 1e-5f;
  const Rect& a = clip.area;
  glUniform4f(program.clipArea, a.x, a.y, a.x + a.width, a.y + a.height);
  glUniform2f(program.clipSoftness, std::max(clip.softness.x, kMin), std::max(clip.softness.y, kMin));
}

// Gives the current target an empty depth buffer.
void BeginDepth(const Texture& target) {
  Picture& picture = Bind(target);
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

// Draws quads in calls of up to 170: only these take the much faster path for quads in Mesa's software driver.
void DrawTriangles(const DrawList::Batch& batch) {
  constexpr std::uint32_t kMaxQuads = 170;
  const auto draw = [](std::uint32_t vertex, std::uint32_t vertexCount, std::uint32_t index,
                       std::uint32_t indexCount) {
    glDrawRangeElements(GL_TRIANGLES, vertex, vertex + vertexCount - 1, static_cast<GLsizei>(indexCount),
                        GL_UNSIGNED_INT, reinterpret_cast<void*>(index * sizeof(std::uint32_t)));
  };
  if (!batch.areQuads) return draw(batch.firstVertex, batch.vertexCount, batch.firstIndex, batch.indexCount);
  for (std::uint32_t quad = 0, quads = batch.vertexCount / 4; quad < quads; quad += kMaxQuads) {
    const std::uint32_t count = std::min(quads - quad, kMaxQuads);
    draw(batch.firstVertex + quad * 4, count * 4, batch.firstIndex + quad * 6, count * 6);
  }
}

Corners MakeCorners() {
  Corners made;
  glGenVertexArrays(1, &made.layout);
  glGenBuffers(1, &made.vertices);
  glGenBuffers(1, &made.indices);
  glBindVertexArray(made.layout);
  glBindBuffer(GL_ARRAY_BUFFER, made.vertices);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, made.indices);
  const auto attribute = [](GLuint place, GLint parts, GLenum type, GLboolean normal, std::size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, parts, type, normal, sizeof(Vertex), reinterpret_cast<void*>(offset));
  };
  attribute(0, 3, GL_FLOAT, GL_FALSE, offsetof(Vertex, position));
  attribute(1, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, uv));
  attribute(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, color));
  return made;
}

void Fill(GLenum buffer, std::size_t& room, std::span<const std::byte> data) {
  if (data.size() > room) {
    room = std::bit_ceil(data.size());
    glBufferData(buffer, static_cast<GLsizeiptr>(room), nullptr, GL_DYNAMIC_DRAW);
  }
  void* place = glMapBufferRange(buffer, 0, static_cast<GLsizeiptr>(data.size()),
                                 GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT);
  if (place) std::memcpy(place, data.data(), data.size());
  glUnmapBuffer(buffer);
}

// Each call of Draw in a frame has its own buffers, reused three frames later: the card does not have to wait
// for them, and no memory is allocated again.
void BindCorners(const DrawList& list) {
  const std::uint64_t now = World::Get().FrameCount();
  if (std::exchange(card.frame, now) != now) card.cornersUsed = 0;
  std::vector<Corners>& ours = card.corners[now % card.corners.size()];
  if (card.cornersUsed == ours.size()) ours.push_back(MakeCorners());
  Corners& corners = ours[card.cornersUsed++];
  glBindVertexArray(corners.layout);
  glBindBuffer(GL_ARRAY_BUFFER, corners.vertices);
  Fill(GL_ARRAY_BUFFER, corners.verticesRoom, std::as_bytes(list.vertices()));
  Fill(GL_ELEMENT_ARRAY_BUFFER, corners.indicesRoom, std::as_bytes(list.indices()));
}

struct Pixels {
  GLint left, bottom, right, top;
  explicit Pixels(const Rect& r)
      : left(Round(r.x)), bottom(Round(r.y)), right(Round(r.x + r.width)), top(Round(r.y + r.height)) {}
  static GLint Round(float v) { return static_cast<GLint>(std::lround(v)); }
};

}  // namespace

// --- The interface

bool Start() {
  const auto* version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
  if (!version) {
    LogError("There is no OpenGL ES context to draw with.");
    return false;
  }
  context = ++lastContext;
  drawingThread = std::this_thread::get_id();
  // Mesa's software driver fills large areas faster when blue comes first.
  const std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  if (renderer.find("llvmpipe") != renderer.npos) card.format = GL_BGRA_EXT;
  const std::string_view extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
  if (extensions.find("GL_EXT_texture_filter_anisotropic") != extensions.npos)
    glGetFloatv(GL_MAX_TEXTURE_MAX_ANISOTROPY_EXT, &mostAnisotropic);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);  // masks have rows of any length
  return true;
}

void Stop() {
  if (!Running()) return;
  for (const auto& [name, program] : card.programs) glDeleteProgram(program.id);
  for (const auto& frame : card.corners)
    for (const Corners& corners : frame) {
      glDeleteBuffers(1, &corners.vertices);
      glDeleteBuffers(1, &corners.indices);
      glDeleteVertexArrays(1, &corners.layout);
    }
  card = {};
  context = 0;
}

bool Running() { return context != 0; }

void DrawInto(const Texture& target, const Rect& area) {
  BindFrame(GL_FRAMEBUFFER, target);
  drawnInto = &target;
  const Pixels p(area);
  glViewport(p.left, p.bottom, p.right - p.left, p.top - p.bottom);
  glScissor(p.left, p.bottom, p.right - p.left, p.top - p.bottom);
}

void Clear(const Color& color) {
  glEnable(GL_SCISSOR_TEST);
  glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
  glClear(GL_COLOR_BUFFER_BIT);
  glDisable(GL_SCISSOR_TEST);
}

void Draw(DrawList& list, const Mat4& projection, const Manner& manner) {
  static const Material kSprite;
  const auto batches = list.Batches(projection);
  if (batches.empty()) return;
  BindCorners(list);

  const Program* program = nullptr;
  DrawList::Batch now{};
  bool hasDepth = false;
  for (DrawList::Batch batch : batches) {
    if (!batch.texture) batch.texture = Texture::White().get();
    if (!batch.material) batch.material = &kSprite;
    if (manner.instead) batch.material = manner.instead;
    if (batch.material != now.material || !batch.clip != !now.clip) {
      program = &Use(*batch.material, batch.clip, projection, manner);
      if (program->solid && !std::exchange(hasDepth, true)) BeginDepth(*drawnInto);
      (program->solid ? glEnable : glDisable)(GL_DEPTH_TEST);
      now = {};
    }
    if (batch.texture != now.texture) SetTexture(*program, *batch.texture);
    if (batch.clip != now.clip) SetClip(*program, *batch.clip);
    now = batch;
    DrawTriangles(batch);
  }
  glDisable(GL_DEPTH_TEST);
}

void Copy(const Texture& from, const Rect& part, const Texture* to, const Rect& place) {
  if (to)
    BindFrame(GL_DRAW_FRAMEBUFFER, *to);
  else
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  BindFrame(GL_READ_FRAMEBUFFER, from);
  const Pixels a(part), b(place);
  const bool sameSize = a.right - a.left == b.right - b.left && a.top - a.bottom == b.top - b.bottom;
  glBlitFramebuffer(a.left, a.bottom, a.right, a.top, b.left, b.bottom, b.right, b.top, GL_COLOR_BUFFER_BIT,
                    sameSize ? GL_NEAREST : GL_LINEAR);
}

void Flush() { glFlush(); }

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
  ForgetProgram();
  if (card.pictures.empty()) return;
  std::weak_ptr<Picture>& place = card.pictures[card.looked++ % card.pictures.size()];
  if (const auto picture = place.lock()) {
    const std::uint64_t kept = picture->isLarge ? kLargeKeptFrames : kKeptFrames;
    if (picture->lastUse + kept > World::Get().FrameCount()) return;
    glDeleteTextures(1, &picture->texture);
    picture->texture = 0;
  }
  place = card.pictures.back();
  card.pictures.pop_back();
}

void MakeProgramAhead() {
  const std::vector<const Shader*> shaders = AllShaders();
  if (card.madeOf == shaders.size()) return;
  for (const Shader* shader : shaders)
    for (int step = 0; step < static_cast<int>(shader->steps.size()); ++step)
      for (const bool clipped : {false, true}) {
        if (clipped && shader->IsPass()) continue;
        const std::string key = KeyOf(shader->name, step, clipped);
        if (card.programs.contains(key) || card.compiled.contains(key)) continue;
        const GLuint program = Link(*shader, step, clipped);
        Compiled compiled = CompiledOf(program);
        if (compiled.bytes.empty()) {
          card.programs[key] = WithParameters(program, *shader);
        } else {
          glDeleteProgram(program);
          card.compiled[key] = std::move(compiled);
        }
        return;
      }
  card.madeOf = shaders.size();
}

std::vector<std::uint32_t> Read(const Texture& target) {
  std::vector<std::uint32_t> pixels(static_cast<std::size_t>(target.width()) * target.height());
  BindFrame(GL_READ_FRAMEBUFFER, target);
  glReadPixels(0, 0, target.width(), target.height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  return pixels;
}

}  // namespace engine::device
