/*
 * Holds a mesh in object space and places its vertices in the world anew on each Draw. SetFan
 * replaces the whole mesh, while WorldBounds measures the placed vertices. Draw checks the indices
 * first, since code can change the public arrays at will.
 */
#include "engine/graphics/mesh_renderer.h"

#include "engine/core/log.h"
#include "engine/graphics/draw_list.h"
#include "engine/math/mesh.h"

namespace engine {

void MeshRenderer::SetFan(std::vector<Vec3> outline) {
  vertices = std::move(outline);
  uv.clear();
  triangles.clear();
  // Five points give the triangles 0 1 2, 0 2 3 and 0 3 4; fewer than three points give none.
  for (std::size_t i = 2; i < vertices.size(); ++i)
    for (const std::size_t corner : {std::size_t{0}, i - 1, i})
      triangles.push_back(static_cast<std::uint16_t>(corner));
}

Bounds MeshRenderer::WorldBounds() const {
  Mesh placed;
  for (const Vec3 vertex : vertices) placed.vertices.push_back(object().ToWorld(vertex));
  return placed.bounds();
}

void MeshRenderer::Draw(DrawList& list, const Camera& camera) {
  if (color.a <= 0) return;
  // One bad index drops the whole mesh, as it would read past the vertices.
  if (triangles.size() % 3 != 0 ||
      std::any_of(triangles.begin(), triangles.end(), [&](auto corner) { return corner >= vertices.size(); }))
    return LogOnce("The mesh of " + object().name + " names vertices that it does not have.");
  const Mat4& place = object().LocalToWorld();
  const std::uint32_t packed = color.Packed();
  std::vector<Vertex> shown(vertices.size());
  for (std::size_t i = 0; i < shown.size(); ++i)
    shown[i] = {place.Point(vertices[i]), i < uv.size() ? uv[i] : Vec2{}, packed};
  list.Add(Order(camera), texture, material, shown, triangles);
}

}  // namespace engine
