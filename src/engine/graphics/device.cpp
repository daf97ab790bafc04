#include "engine/graphics/device.h"

#include <array>
#include <bit>
#include <cstddef>
#include <cstring>

#include "engine/core/log.h"
#include "engine/graphics/device_parts.h"
#include "engine/graphics/shapes.h"

namespace engine::device {

int context = 0;

namespace {

const Texture* drawnInto = nullptr;  // until the next call of DrawInto

// The buffers of one call of Draw.
struct Corners {
  GLuint layout = 0, vertices = 0, indices = 0;
  std::size_t verticesRoom = 0, indicesRoom = 0;  // bytes
};

struct Frame {
  std::vector<Corners> corners;
  GLsync drawn = nullptr;  // signalled when the card has finished the frame
};

struct {
  std::array<Frame, 3> frames;  // this one, and the last two, which the card may still be drawing
  std::size_t now = 0;          // index of this one
  std::size_t used = 0;         // of its corners
} buffers;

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
  constexpr GLuint64 kSecond = 1'000'000'000;
  Frame& frame = buffers.frames[buffers.now];
  if (buffers.used == 0 && frame.drawn) glClientWaitSync(frame.drawn, 0, kSecond);
  if (buffers.used == frame.corners.size()) frame.corners.push_back(MakeCorners());
  Corners& corners = frame.corners[buffers.used++];
  glBindVertexArray(corners.layout);
  glBindBuffer(GL_ARRAY_BUFFER, corners.vertices);
  Fill(GL_ARRAY_BUFFER, corners.verticesRoom, std::as_bytes(list.vertices()));
  Fill(GL_ELEMENT_ARRAY_BUFFER, corners.indicesRoom, std::as_bytes(list.indices()));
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

}  // namespace

bool Start() {
  static int lastContext = 0;
  if (!glGetString(GL_VERSION)) {
    LogError("There is no OpenGL ES context to draw with.");
    return false;
  }
  context = ++lastContext;
  StartPictures();
  return true;
}

void Stop() {
  if (!Running()) return;
  StopPrograms();
  StopPictures();
  for (const Frame& frame : buffers.frames)
    for (const Corners& corners : frame.corners) {
      glDeleteBuffers(1, &corners.vertices);
      glDeleteBuffers(1, &corners.indices);
      glDeleteVertexArrays(1, &corners.layout);
    }
  buffers = {};  // the fences end with their context, which may be gone
  context = 0;
}

bool Running() { return context != 0; }

void DrawInto(const Texture& target, const Rect& area) {
  BindFrame(GL_FRAMEBUFFER, target);
  drawnInto = &target;
  const auto round = [](float v) { return static_cast<GLint>(std::lround(v)); };
  const GLint left = round(area.x), bottom = round(area.y);
  const GLint width = round(area.x + area.width) - left, height = round(area.y + area.height) - bottom;
  glViewport(left, bottom, width, height);
  glScissor(left, bottom, width, height);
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
  if (manner.original) {  // the cards of phones would first read the old content from memory
    constexpr GLenum kColors = GL_COLOR_ATTACHMENT0;
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &kColors);
  }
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

void Copy(const Texture& from, const Texture& to) {
  BindFrame(GL_DRAW_FRAMEBUFFER, to);
  BindFrame(GL_READ_FRAMEBUFFER, from);
  glBlitFramebuffer(0, 0, from.width(), from.height(), 0, 0, to.width(), to.height(), GL_COLOR_BUFFER_BIT,
                    GL_LINEAR);
}

// Drivers that smooth the edges in every window don't let anything be copied into it. Mesa's software driver also draws
// faster than it copies, as long as it neither tints nor smooths the picture.
void FillWindow(const std::shared_ptr<Texture>& target) {
  static const auto kCopy = std::make_shared<Material>("copy", Material::Blend::None);
  DrawList list;
  AddRect(list, {}, target, kCopy, {}, {-1, -1, 2, 2});
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glViewport(0, 0, target->width(), target->height());
  target->smooth = false;
  Draw(list, Mat4{});
  target->smooth = true;
}

void EndFrame() {
  GLsync& drawn = buffers.frames[buffers.now].drawn;
  glDeleteSync(std::exchange(drawn, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0)));
  glFlush();
  buffers.now = (buffers.now + 1) % buffers.frames.size();
  buffers.used = 0;
}

std::vector<std::uint32_t> Read(const Texture& target) {
  std::vector<std::uint32_t> pixels(static_cast<std::size_t>(target.width()) * target.height());
  BindFrame(GL_READ_FRAMEBUFFER, target);
  glReadPixels(0, 0, target.width(), target.height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  return pixels;
}

}  // namespace engine::device
