#include "fx/role_shadow.h"

#include "actors/character.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/passes.h"

namespace QV {

namespace {

constexpr float kHalfWidth = 1.5f, kHeightBelow = 0.3f, kHeightAbove = 2.7f;  // of its picture, from the feet
constexpr float kDepth = 10;
constexpr float kLampHeight = 4, kMaxLength = 0.9f;  // for shadows that a lamp throws
constexpr float kGroundSlant = 0.5f;                 // the ground is seen at a flat angle

}  // namespace

void RoleShadow::Init(SpriteRenderer& role, int sortOrder) {
  roleSprite = &role;
  sortingOrder = sortOrder;
}

// ShadowVolumeExtrusion_1 sets _LightPosition.
Vec2 RoleShadow::Fall(Vec3 feet, const Camera& camera) const {
  const Color light = material ? material->Get("_LightPosition") : Color{0, 0, 0, 0};
  const Vec3 place{light.r, light.g, -light.b};
  if (place == Vec3{}) return fall;
  const Vec2 away = light.a > 0 ? (feet - camera.object().ToWorld(place)).XY() / kLampHeight
                                : -(camera.object().rotation() * place).XY();
  const Vec2 top = away.Length() > kMaxLength ? away.Normalized() * kMaxLength : away;
  return {top.x, top.y * kGroundSlant};
}

void RoleShadow::Draw(DrawList& list, const Camera& camera) {
  const auto* caster = roleSprite ? roleSprite->object().InParents<Character>() : nullptr;
  if (!caster || !camera.Sees(roleSprite->object().layer)) return;  // mini maps do not show roles
  if (!camera.CanSee(caster->object().position(), kHeightAbove)) return;
  static DrawList parts;  // static, to reuse its memory
  for (auto* part : roleSprite->object().InChildren<SpriteRenderer>()) part->Draw(parts, camera);
  const Vec3 feet = caster->object().position();
  const Mat4 view =
      Mat4::Placement({-feet.x, -feet.y - (kHeightAbove - kHeightBelow) / 2, kDepth - feet.z}, {}, {1, 1, 1});
  const SmallPicture shape = DrawSmallPicture(
      parts, Mat4::Orthographic(kHalfWidth, (kHeightAbove + kHeightBelow) / 2, 0, 2 * kDepth) * view);
  parts.Clear();
  const Vec2 top = Fall(feet, camera);
  const std::uint32_t dark = Color{0, 0, 0, opacity}.Packed();
  const auto corner = [&](float x, float height, Vec2 at) {
    return Vertex{feet + Vec3{x + height * top.x, height * top.y, 0},
                  {shape.uv.x + at.x * shape.uv.width, shape.uv.y + at.y * shape.uv.height},
                  dark};
  };
  list.AddQuad(Order(camera), shape.texture, nullptr,
               {corner(-kHalfWidth, -kHeightBelow, {0, 0}), corner(kHalfWidth, -kHeightBelow, {1, 0}),
                corner(kHalfWidth, kHeightAbove, {1, 1}), corner(-kHalfWidth, kHeightAbove, {0, 1})});
}

}  // namespace QV
