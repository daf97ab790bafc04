/*
 * Runs drawing steps that need pictures in between, on targets from a shared pool. A target is
 * free once the pool holds its only reference, so users give it back by dropping their pointers.
 * DrawTemporary and DrawSmallPicture draw a list into such targets, and Filter runs a material's
 * steps through them. ApplyPasses chains filters and puts the result into the given target.
 */
#include "engine/graphics/passes.h"

#include "engine/core/world.h"
#include "engine/graphics/device.h"
#include "engine/graphics/shader.h"
#include "engine/graphics/shapes.h"

namespace engine {
namespace {

struct Pooled {
  std::shared_ptr<Texture> target;
  std::uint64_t lastUse;
};
std::vector<Pooled>& Pool() {
  static std::vector<Pooled> pool;
  return pool;
}

}  // namespace

// A reused target still holds its old picture, so the caller has to clear it or cover it
// completely.
std::shared_ptr<Texture> TemporaryTarget(int width, int height) {
  const std::uint64_t now = World::Get().FrameCount();
  for (Pooled& p : Pool())
    if (p.target.use_count() == 1 && p.target->width() == width && p.target->height() == height) {
      p.lastUse = now;
      return p.target;
    }
  return Pool().emplace_back(Pooled{Texture::Target(width, height), now}).target;
}

void TidyTargets() {
  // In frames. Small targets stay longer: the small map draws only in every third frame, and not while rooms change.
  constexpr std::uint64_t kKeptFrames = 60, kSmallKeptFrames = 600;
  constexpr int kSmallPixels = 640 * 360;
  const std::uint64_t now = World::Get().FrameCount();
  // A target in use stays whatever its age. A free large one handed out last in frame 100 goes in
  // frame 161.
  std::erase_if(Pool(), [now](const Pooled& p) {
    const bool isSmall = p.target->width() * p.target->height() <= kSmallPixels;
    return p.target.use_count() == 1 && p.lastUse + (isSmall ? kSmallKeptFrames : kKeptFrames) < now;
  });
}

std::shared_ptr<Texture> DrawTemporary(DrawList& list, const Mat4& projection, int width, int height,
                                       const Color& ground, const Material* instead) {
  // Halved sizes can reach 0, for example 7 >> 3, so each side gets at least one pixel.
  const auto picture = TemporaryTarget(std::max(width, 1), std::max(height, 1));
  device::DrawInto(*picture, picture->Area());
  device::Clear(ground);
  device::Draw(list, projection, {.instead = instead});
  return picture;
}

SmallPicture DrawSmallPicture(DrawList& list, const Mat4& projection) {
  constexpr int kColumns = 4, kRows = 2, kCellSize = 128;  // pixels; the space between the areas stays empty
  constexpr float kAreaSize = 96;
  // A strong pointer here would keep the sheet from ever counting as free in the pool.
  static std::weak_ptr<Texture> shared;  // the draw lists that show it own it
  static std::uint64_t frame = 0;
  static int used = 0;
  const std::uint64_t now = World::Get().FrameCount();
  std::shared_ptr<Texture> texture = shared.lock();
  // Begins a new sheet in each frame and after eight pictures. The local pointer still holds the
  // old sheet during the call, so the pool hands out another one.
  if (!texture || frame != now || used == kColumns * kRows) {
    shared = texture = TemporaryTarget(kColumns * kCellSize, kRows * kCellSize);
    frame = now;
    used = 0;
    device::DrawInto(*texture, texture->Area());
    device::Clear({0, 0, 0, 0});
  }
  // The sixth picture has used == 5: column 1, row 1, so it starts at pixel 128, 128. Its share of
  // the 512 x 256 sheet is 0.25, 0.5, 0.1875, 0.375.
  const Rect part{static_cast<float>(used % kColumns * kCellSize),
                  static_cast<float>(used / kColumns * kCellSize), kAreaSize, kAreaSize};
  ++used;
  device::DrawInto(*texture, part);
  device::Draw(list, projection);
  const Rect all = texture->Area();
  return {std::move(texture),
          {part.x / all.width, part.y / all.height, part.width / all.width, part.height / all.height}};
}

// Each step reads the result of the one before and writes to another target; the pointers held
// here keep the pool from handing out the one being read. An unknown shader counts as one step in
// full size.
std::shared_ptr<Texture> Filter(const std::shared_ptr<Texture>& picture, const Material& material) {
  const Shader* shader = FindShader(material.shader);
  const int steps = shader ? static_cast<int>(shader->steps.size()) : 1;
  std::shared_ptr<Texture> result = picture;
  for (int step = 0; step < steps; ++step) {
    // Counted from the first picture, not from the previous step: 2 makes 1920 pixels 480 even
    // after a step that was already halved.
    const int halvings = shader ? shader->steps[step].halvings : 0;
    const auto next = TemporaryTarget(std::max(picture->width() >> halvings, 1),
                                      std::max(picture->height() >> halvings, 1));
    DrawList list;
    AddRect(list, {}, result, nullptr, {}, {-1, -1, 2, 2});
    device::DrawInto(*next, next->Area());
    device::Draw(list, Mat4{}, {.instead = &material, .original = picture.get(), .step = step});
    result = next;
  }
  return result;
}

void ApplyPasses(const std::shared_ptr<Texture>& target, std::span<const std::shared_ptr<Material>> passes) {
  if (passes.empty()) return;
  std::shared_ptr<Texture> picture = target;
  for (const auto& pass : passes)
    if (pass) picture = Filter(picture, *pass);
  // Swapping fits only equal sizes; a last step with halvings leaves a smaller picture, which is
  // copied. Either way the target stays the same object for those who hold it, and after a swap
  // the pool's texture carries its old picture.
  if (picture->Area() == target->Area())
    std::swap(picture->device(), target->device());  // swaps the pictures instead of copying
  else
    device::Copy(*picture, *target);
}

}  // namespace engine
