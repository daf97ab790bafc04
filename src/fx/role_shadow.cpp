#include "fx/role_shadow.h"

#include "actors/character.h"
#include "engine/core/patch.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/passes.h"

namespace QV {

REGISTER(RoleShadow)

namespace {

constexpr int kPixels = 96;                   // of its picture: it is soft
constexpr float kAside = 1.5f;                // how much of the world that shows: to each side of his feet,
constexpr float kBelow = 0.3f, kHigh = 2.7f;  // and below and above them
constexpr float kDepth = 10;

}  // namespace

void RoleShadow::Init(SpriteRenderer& role, int sortOrder) {
  PATCHABLE(RoleShadow::Init, role, sortOrder);
  roleSprite = &role;
  sortingOrder = sortOrder;
}

void RoleShadow::Draw(DrawList& list, const Camera& camera) {
  PATCHABLE(RoleShadow::Draw, list, camera);
  const auto* caster = roleSprite ? roleSprite->object().InParents<Character>() : nullptr;
  if (!caster || !camera.CanSee(caster->object().position(), kHigh)) return;
  DrawList parts;
  for (auto* part : roleSprite->object().InChildren<SpriteRenderer>()) part->Draw(parts, camera);
  const Vec3 feet = caster->object().position();
  const Mat4 view =
      Mat4::Placement({-feet.x, -feet.y - (kHigh - kBelow) / 2, kDepth - feet.z}, {}, {1, 1, 1});
  const auto shape = DrawnAside(parts, Mat4::Orthographic(kAside, (kHigh + kBelow) / 2, 0, 2 * kDepth) * view,
                                kPixels, kPixels, {0, 0, 0, 0});
  const std::uint32_t dark = Color{0, 0, 0, opacity}.Packed();
  const auto corner = [&](float x, float height, Vec2 uv) {
    return Vertex{feet + Vec3{x + height * fall.x, height * fall.y, 0}, uv, dark};
  };
  list.AddQuad(Order(camera), shape, nullptr,
               {corner(-kAside, -kBelow, {0, 0}), corner(kAside, -kBelow, {1, 0}),
                corner(kAside, kHigh, {1, 1}), corner(-kAside, kHigh, {0, 1})});
}

}  // namespace QV
