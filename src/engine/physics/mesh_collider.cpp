/*
 * Casts a line against the triangles of the enabled mesh colliders. CastLine takes the line into
 * each mesh's own space, lets Meet test it triangle by triangle and keeps the nearest hit.
 */
#include "engine/physics/mesh_collider.h"

#include "engine/core/log.h"

namespace engine {

namespace {

// Where the line from `from` along `way` hits the triangle, 0..1; no value when it misses.
std::optional<float> Meet(Vec3 from, Vec3 way, Vec3 a, Vec3 b, Vec3 c) {
  const Vec3 ab = b - a, ac = c - a;
  const Vec3 across = Cross(way, ac);
  const float size = Dot(ab, across);
  // Zero when the line runs parallel to the triangle or the triangle has no area; the divisions
  // below need another value.
  if (size == 0) return std::nullopt;
  const Vec3 start = from - a;
  const float u = Dot(start, across) / size;
  const Vec3 turned = Cross(start, ab);
  const float v = Dot(way, turned) / size;
  const float k = Dot(ac, turned) / size;
  // u and v are the weights of b and c, so 0.7 and 0.6 miss: their sum exceeds 1.
  if (u < 0 || v < 0 || u + v > 1 || k < 0 || k > 1) return std::nullopt;
  return k;
}

}  // namespace

std::optional<SpaceHit> CastLine(Vec3 from, Vec3 to, std::uint32_t layers) {
  SpaceHit first;
  // Above any k that Meet returns, so 2 left at the end means no hit.
  float nearest = 2;
  for (MeshCollider* collider : MeshCollider::Enabled()) {
    const Object& object = collider->object();
    const auto& mesh = collider->mesh;
    if (!mesh || !(layers >> object.layer & 1)) continue;
    if (!mesh->IsSound()) {
      LogOnce("The mesh of " + object.name + " names vertices that it does not have.");
      continue;
    }
    const Mat4 inverse = object.LocalToWorld().Inverse();
    // The way is not normalized: k stays the same fraction of the line in every space, so hits on
    // differently scaled objects compare.
    const Vec3 start = inverse.Point(from), way = inverse.Vector(to - from);
    for (const MeshPart& part : mesh->parts)
      for (std::size_t i = 0; i + 2 < part.triangles.size(); i += 3) {
        const auto corner = [&](std::size_t n) { return mesh->vertices[part.triangles[i + n]]; };
        const auto k = Meet(start, way, corner(0), corner(1), corner(2));
        if (!k || *k >= nearest) continue;
        nearest = *k;
        first = {collider, from + (to - from) * *k, *k * Distance(from, to)};
      }
  }
  if (nearest > 1) return std::nullopt;
  return first;
}

}  // namespace engine
