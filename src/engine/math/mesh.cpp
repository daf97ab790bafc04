/*
 * Measures, checks, builds and joins meshes. Triangles refer to vertices by index, and shares and
 * uv run parallel to the vertices, so AddBox and Combine note the current counts before they
 * append, and shift the new indices by them.
 */
#include "engine/math/mesh.h"

namespace engine {

REGISTER(Bounds)

Bounds Mesh::bounds() const {
  if (vertices.empty()) return {};
  // Starts from a real vertex instead of 0, which would pull the origin into every box.
  Vec3 min = vertices.front(), max = min;
  for (const Vec3 v : vertices) {
    min = {std::min(min.x, v.x), std::min(min.y, v.y), std::min(min.z, v.z)};
    max = {std::max(max.x, v.x), std::max(max.y, v.y), std::max(max.z, v.z)};
  }
  return Bounds::Between(min, max);
}

bool Mesh::IsSound() const {
  return std::all_of(parts.begin(), parts.end(), [&](const MeshPart& part) {
    return part.triangles.size() % 3 == 0 && std::all_of(part.triangles.begin(), part.triangles.end(),
                                                         [&](auto v) { return v < vertices.size(); });
  });
}

void Mesh::AddBox(const Bounds& box, const Color& color, int bone, float top) {
  if (parts.empty() || !(parts.back().color == color)) parts.push_back({color, {}});
  const auto first = static_cast<std::uint32_t>(vertices.size());
  // Fills in missing shares first, so that those of the box line up with its vertices.
  shares.resize(vertices.size());
  for (std::uint32_t corner = 0; corner < 8; ++corner) {  // bits: right, upper, far
    // Narrows x and z of the upper corners: with top 0.5, a box 2 wide runs from -0.5 to 0.5 on
    // its upper side.
    const float width = corner & 2 ? top : 1;
    const Vec3 half =
        box.size / 2 *
        Vec3{corner & 1 ? width : -width, corner & 2 ? 1.0f : -1.0f, corner & 4 ? width : -width};
    vertices.push_back(box.center + half);
    shares.push_back({bone, 0, 1});
  }
  // The corners of each side, in the winding order of its outside.
  static constexpr std::uint32_t kSides[6][4] = {{0, 2, 3, 1}, {4, 5, 7, 6}, {0, 4, 6, 2},
                                                 {1, 3, 7, 5}, {0, 1, 5, 4}, {2, 6, 7, 3}};
  for (const auto& side : kSides)
    for (const int corner : {0, 1, 2, 0, 2, 3}) parts.back().triangles.push_back(first + side[corner]);
}

std::shared_ptr<Mesh> Mesh::Combine(std::string name, std::span<const Piece> pieces) {
  auto whole = std::make_shared<Mesh>();
  whole->name = std::move(name);
  for (const auto& [mesh, part] : pieces) {
    // A skipped piece adds no bones either, so those of later pieces move up.
    if (!mesh || part < 0 || part >= static_cast<int>(mesh->parts.size())) continue;
    const auto firstVertex = static_cast<std::uint32_t>(whole->vertices.size());
    const auto firstBone = static_cast<int>(whole->rests.size());
    const auto add = [](auto& to, const auto& from) { to.insert(to.end(), from.begin(), from.end()); };
    add(whole->vertices, mesh->vertices);
    add(whole->uv, mesh->uv);
    whole->uv.resize(whole->vertices.size());
    add(whole->shares, mesh->shares);
    whole->shares.resize(whole->vertices.size());
    // Follows the padding, so that vertices without a share get bone 0 of their own mesh: after a
    // piece with 2 bones, 0 becomes 2.
    for (std::size_t i = firstVertex; i < whole->shares.size(); ++i) {
      whole->shares[i].bone += firstBone;
      whole->shares[i].other += firstBone;
    }
    add(whole->rests, mesh->rests);
    whole->parts.push_back(mesh->parts[static_cast<std::size_t>(part)]);
    for (std::uint32_t& vertex : whole->parts.back().triangles) vertex += firstVertex;
  }
  return whole;
}

}  // namespace engine
